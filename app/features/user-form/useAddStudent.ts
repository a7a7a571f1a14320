import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedName} from '#/components/format/isolatedText'
import {newStudentOf} from '#/features/user-form/requests'
import {StudentFormCubit} from '#/features/user-form/StudentFormCubit'
import type {NewPersonForm} from '#/features/user-form/useNewPerson'
import {say} from '#/platform/spoken'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {BusRepository} from '#/school/transport/BusRepository'
import {warningOfRunningTrip} from '#/school/transport/warningOfRunningTrip'
import {nameWithRole} from '#/school/users/nameWithRole'
import type {SchoolUserRecord} from '#/school/users/records'
import {fullNameOf} from '#/session/fullNameOf'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {whileSaving} from '#/state/unsavedChanges'
import {useHolder} from '#/state/useHolder'

/** Enrolls a student with parents and fees, and then puts the student on a bus trip. */
export function useAddStudent(): (form: NewPersonForm) => Promise<void> {
  const texts = useTexts()
  const {t} = texts
  const students = useHolder(StudentsBloc)
  const choices = useHolder(StudentFormCubit)
  const {busFeatureEnabled} = useSession()
  return async form => {
    const {fields} = form
    const feeTypes = choices.has('feeTypes') ? choices.state.feeTypes : undefined
    let planCount = 0
    let parent: SchoolUserRecord | undefined
    const {id} = await form.add(async () => {
      const input = newStudentOf(choices.withoutGone(fields), {hasBuses: busFeatureEnabled, feeTypes})
      const {student, tuition_plan, tuition_plans, knownAs} = await students.enrollStudent(input)
      parent = knownAs
      planCount = tuition_plans.length || (tuition_plan ? 1 : 0)
      return {id: student.user_id}
    })
    const name = fullNameOf(fields)
    const enrolled = t('student.enrolled', {name})
    const trip = fields.busSubscription ? fields.trip : undefined
    const warning = trip && warningOfRunningTrip(trip, name)
    const joining = trip && whileSaving(service(BusRepository).assignStudentToTemplate(trip.id, id))
    const problem = await joining?.then(() => undefined, userFacingErrorText)
    const text = await warning
    if (problem) showAppSnackbar(t('student.tripFailed', {problem}), 'error')
    else if (text) showAppSnackbar(text, 'warning')
    else if (parent) showAppSnackbar(t('account.kept', {owner: nameWithRole(parent, texts)}))
    else if (planCount > 0)
      showAppSnackbar(`${t('{n} fee plans created', {count: planCount})}: ${isolatedName(name)}`, 'success')
    // Somebody who went back meanwhile does not see the form close.
    else if (students.isClosed) return showAppSnackbar(enrolled, 'success')
    say(enrolled)
  }
}
