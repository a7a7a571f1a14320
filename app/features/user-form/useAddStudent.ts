import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedText} from '#/components/format/isolatedText'
import {newStudentOf} from '#/features/user-form/requests'
import {StudentFormCubit} from '#/features/user-form/StudentFormCubit'
import type {UserFormState} from '#/features/user-form/UserFormState'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {BusRepository} from '#/school/transport/BusRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

/** Enrolls a child with parents, fees and the place on a bus trip, all at once. */
export function useAddStudent(): (form: UserFormState) => Promise<void> {
  const {t} = useTexts()
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const choices = useHolder(StudentFormCubit)
  const {busFeatureEnabled} = useSession()
  return async form => {
    const feeTypes = choices.has('feeTypes') ? choices.state.feeTypes : undefined
    const trip = form.busSubscription ? form.trip : undefined
    const {
      planCount: count,
      tripProblem,
      surplus,
    } = await students.enrollStudent(
      newStudentOf(form, {hasBuses: busFeatureEnabled, feeTypes}),
      trip && (id => service(BusRepository).assignStudentToTemplate(trip.id, id)),
    )
    if (tripProblem) showAppSnackbar(t('student.tripFailed', {problem: tripProblem}), 'error')
    else if (count > 0) showAppSnackbar(t('{n} fee plans created', {count}), 'success')
    // Whoever went back meanwhile does not see the form close.
    else if (students.isClosed) {
      showAppSnackbar(t('student.enrolled', {name: fullNameOf(form)}), 'success')
    }
    if (surplus) {
      const number = isolatedText(surplus.student_number ?? surplus.id)
      await showNoticeDialog(page, {title: t('surplus.title'), message: t('student.twice', {number})})
    }
  }
}
