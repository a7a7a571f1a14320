import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SummaryBanner} from '#/components/SummaryBanner'
import {EmergencyContactCard} from '#/features/students/EmergencyContactCard'
import {openEmergencyContactForm} from '#/features/students/openEmergencyContactForm'
import {phoneCallIcon} from '#/icons/phoneCallIcon'
import {plusIcon} from '#/icons/plusIcon'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** A student's emergency contacts, in the order in which the school calls them. */
export function EmergencyContactsScreen({extra: student}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const mayChange = hasPermission(useSession(), 'STUDENT_UPDATE')
  const count = useHolderState(students, state => state.emergencyContacts.length)
  useFeedback(students)
  useLoad(() => students.loadEmergencyContacts(student.id))
  return (
    <Screen
      title={t('Emergency Contacts')}
      subtitle={studentDisplayName(student)}
      action={
        mayChange && (
          <Button
            icon={plusIcon}
            label={t('Add emergency contact')}
            onPress={() => openEmergencyContactForm(page, student)}
          />
        )
      }
    >
      <HolderList
        holder={students}
        part="emergencyContacts"
        rowHeight={128}
        header={
          <View style={{paddingBottom: space.medium}}>
            <SummaryBanner icon={phoneCallIcon} count={count} label={t('Emergency Contacts')} />
          </View>
        }
        empty={{icon: phoneCallIcon, message: t('No emergency contacts yet')}}
        row={contact => <EmergencyContactCard contact={contact} student={student} mayChange={mayChange} />}
      />
    </Screen>
  )
}
