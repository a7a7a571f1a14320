import {useState} from 'react'
import {FormScreen} from '#/components/FormScreen'
import {useFeedback} from '#/components/floating/useFeedback'
import {isolatedText} from '#/components/format/isolatedText'
import {IconButton} from '#/components/IconButton'
import {NavigationTile} from '#/components/NavigationTile'
import {Pressable} from '#/components/Pressable'
import {ResponsiveGrid} from '#/components/ResponsiveGrid'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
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
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The medical notes about a student. */
export function MedicalNotesScreen({extra}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const colors = useColors()
  const mayEdit = hasPermission(useSession(), 'STUDENT_UPDATE')
  const students = useHolder(StudentsBloc)
  const student = useHolderState(students, state => state.currentStudent) ?? extra
  useFeedback(students)
  useLoad(() => students.loadStudent(extra.id))

  const form = useForm(['medical-notes', student.id], {
    blood_type: student.blood_type ?? '',
    medical_notes: student.medical_notes ?? '',
  })
  const {blood_type, medical_notes} = form.fields
  // Unsaved notes open for editing by themselves: else they would be taken for lost.
  const [isEditing, setIsEditing] = useState(form.hasChanges)
  const save = async () => {
    if (form.changes) await students.updateStudent({id: student.id, ...form.changes})
    form.settle()
    setIsEditing(false)
  }
  return (
    <FormScreen
      form={form}
      title={t('Medical Notes')}
      subtitle={studentDisplayName(student)}
      actions={
        mayEdit && !isEditing ? (
          <IconButton icon={pencilSimpleIcon} label={t('Edit')} onPress={() => setIsEditing(true)} />
        ) : null
      }
      isReadOnly={!isEditing}
      onSave={save}
    >
      <SectionHeader title={t('Blood Type')} color={colors.error}>
        <ResponsiveGrid label={t('Blood Type')}>
          {bloodTypes.map(type => (
            <BloodType
              key={type}
              type={type}
              isChosen={blood_type === type}
              onChoose={isEditing ? () => form.change({blood_type: type}) : undefined}
            />
          ))}
        </ResponsiveGrid>
      </SectionHeader>
      <SectionHeader title={t('Medical Notes')} color={colors.warmAccent}>
        {isEditing ? (
          <TextField
            hint={t('Medical Notes')}
            icon={heartbeatIcon}
            lines={5}
            autoFocus
            value={medical_notes}
            onChange={medical_notes => form.change({medical_notes})}
          />
        ) : (
          <Text selectable tone={medical_notes ? 'text' : 'muted'}>
            {medical_notes || t('No medical notes')}
          </Text>
        )}
      </SectionHeader>
      {mayEdit && !isEditing ? (
        <NavigationTile
          icon={phoneCallIcon}
          title={t('Emergency Contacts')}
          onPress={() => service(Router).push('/supervisor/students/emergency-contacts', student)}
        />
      ) : null}
    </FormScreen>
  )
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
        borderRadius: corners.medium,
        backgroundColor: isChosen ? colors.asFill(colors.brand) : colors.track,
      }}
    >
      <Text weight={isChosen ? 'bold' : 'regular'} tone={isChosen ? 'onFill' : 'text'}>
        {isolatedText(type)}
      </Text>
    </Pressable>
  )
}
