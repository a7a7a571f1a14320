import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {FormScreen} from '#/components/FormScreen'
import {useKeptField} from '#/components/FormSubmit'
import {useFeedback} from '#/components/floating/useFeedback'
import {isolatedText} from '#/components/format/isolatedText'
import {IconButton} from '#/components/IconButton'
import {NavigationTile} from '#/components/NavigationTile'
import {Pressable} from '#/components/Pressable'
import {ResponsiveGrid} from '#/components/ResponsiveGrid'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {heartbeatIcon} from '#/icons/heartbeatIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {phoneCallIcon} from '#/icons/phoneCallIcon'
import {bloodTypes} from '#/school/students/bloodTypes'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** What whoever looks after a student must know about the student's health. */
export function MedicalNotesScreen({extra}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const colors = useColors()
  const mayEdit = hasPermission(useSession(), 'STUDENT_UPDATE')
  const students = useHolder(StudentsBloc)
  const student = useHolderState(students, state => state.currentStudent) ?? extra
  useFeedback(students)
  useLoad(() => students.loadStudent(extra.id))

  const stored = {blood_type: student.blood_type ?? '', medical_notes: student.medical_notes ?? ''}
  // What is being typed stays, whatever is loaded meanwhile; what somebody else has changed beside it does too.
  const [typed, setTyped] = useState<Partial<typeof stored>>()
  const shown = {...stored, ...typed}
  const changes = changedFields(stored, shown)
  const save = async () => {
    if (changes) await students.updateStudent({id: student.id, ...changes})
    setTyped(undefined)
  }
  return (
    <FormScreen
      title={t('Medical Notes')}
      subtitle={studentDisplayName(student)}
      actions={
        mayEdit && !typed ? (
          <IconButton icon={pencilSimpleIcon} label={t('Edit')} onPress={() => setTyped({})} />
        ) : null
      }
      isReadOnly={!typed}
      hasChanges={!!changes}
      flight={['medical-notes', student.id]}
      onSave={save}
    >
      <KeptChanges typed={typed} hasChanges={!!changes} onBack={setTyped} />
      <SectionHeader title={t('Blood Type')} color={colors.error}>
        <ResponsiveGrid>
          {bloodTypes.map(type => (
            <BloodType
              key={type}
              type={type}
              isChosen={shown.blood_type === type}
              onChoose={typed && (() => setTyped({...typed, blood_type: type}))}
            />
          ))}
        </ResponsiveGrid>
      </SectionHeader>
      <SectionHeader title={t('Medical Notes')} color={colors.warmAccent}>
        {typed ? (
          <TextField
            hint={t('Medical Notes')}
            icon={heartbeatIcon}
            lines={5}
            autoFocus
            value={shown.medical_notes}
            onChange={medical_notes => setTyped({...typed, medical_notes})}
          />
        ) : (
          <Text selectable tone={stored.medical_notes ? 'text' : 'muted'}>
            {stored.medical_notes || t('No medical notes')}
          </Text>
        )}
      </SectionHeader>
      {mayEdit && !typed ? (
        <NavigationTile
          icon={phoneCallIcon}
          title={t('Emergency Contacts')}
          onPress={() => service(Router).push('/supervisor/students/emergency-contacts', student)}
        />
      ) : null}
    </FormScreen>
  )
}

interface KeptChangesProps<Typed> {
  typed: Typed
  hasChanges: boolean
  onBack: (typed: NonNullable<Typed>) => void
}

/** What was not saved opens the notes for a change by itself: else it would be taken for lost. */
function KeptChanges<Typed>({typed, hasChanges, onBack}: KeptChangesProps<Typed>) {
  useKeptField('typed', typed, onBack, hasChanges)
  return null
}

interface BloodTypeProps {
  type: string
  isChosen: boolean
  /** Left out while nothing can be changed. */
  onChoose: (() => void) | undefined
}

function BloodType({type, isChosen, onChoose}: BloodTypeProps) {
  const colors = useColors()
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      disabled={!onChoose}
      onPress={onChoose}
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: 12,
        backgroundColor: isChosen ? colors.asFill(colors.brand) : colors.track,
      }}
    >
      <Text weight={isChosen ? 'bold' : 'regular'} tone={isChosen ? 'onFill' : 'text'}>
        {isolatedText(type)}
      </Text>
    </Pressable>
  )
}
