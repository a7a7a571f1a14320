import {DateField} from '#/components/DateField'
import {FoldingSection} from '#/components/FoldingSection'
import {addDays, formatIsoDate} from '#/components/format/dates'
import {SelectionField} from '#/components/SelectionField'
import {SwitchRow} from '#/components/SwitchRow'
import {chooseGrade} from '#/features/user-form/fees'
import {useErrorsAt, useUserForm} from '#/features/user-form/useUserForm'
import {busIcon} from '#/icons/busIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {pathIcon} from '#/icons/pathIcon'
import {GradeSectionFields} from '#/school/academic/GradeSectionFields'
import {TermOfEnrollment} from '#/school/academic/TermOfEnrollment'
import {classNameOf} from '#/school/students/records'
import {pickTripOfBus} from '#/school/transport/pickTripOfBus'
import {showChooseBusSheet} from '#/school/transport/showChooseBusSheet'
import {hasPermission} from '#/session/permissions'
import {onSchoolClock} from '#/session/schoolClock'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {runSingleFlight} from '#/state/runSingleFlight'
import {usePage} from '#/state/useHolder'

/** A new student's class, first day and bus. */
export function RegistrationSection() {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  const {busFeatureEnabled, currentAcademicYearId} = useSession()
  const {grade, section, enrollment_date, enrollment_term_id} = form
  return (
    <FoldingSection
      icon={identificationCardIcon}
      title={t('enroll.registration')}
      summary={classNameOf({grade, section}) || t('Optional')}
      isOpenAtFirst
      reasonToOpen={useErrorsAt('grade_id', 'section_id', 'enrollment_date')}
    >
      <GradeSectionFields
        isGradeOptional
        grade={grade}
        section={section}
        onGradePicked={picked => change(present => chooseGrade(present, picked))}
        onSectionPicked={picked => change({section: picked})}
      />
      <TermOfEnrollment
        yearId={currentAcademicYearId}
        termId={enrollment_term_id}
        onChange={termId => change({enrollment_term_id: termId})}
      />
      {busFeatureEnabled ? <BusFields /> : null}
      <DateField
        label={t('Enrollment Date')}
        hint={t('Select Date')}
        value={enrollment_date}
        from="2000-01-01"
        to={formatIsoDate(addDays(onSchoolClock(), 366))}
        onChange={day => change({enrollment_date: day})}
      />
    </FoldingSection>
  )
}

const noTrip = {trip: undefined}

function BusFields() {
  const {t} = useTexts()
  const page = usePage()
  const {form, change} = useUserForm()
  const {busSubscription, bus, trip} = form
  const mayAssign = hasPermission(useSession(), 'BUS_STUDENT_ASSIGN')
  const pickBusForStudent = async () => {
    const picked = await showChooseBusSheet(page)
    if (picked) change({bus: picked, ...noTrip})
  }
  const pickTripForStudent = async () => {
    if (!bus) return
    const picked = await runSingleFlight('student-form-trip', bus.id, () => pickTripOfBus(page, bus.id))
    if (picked) change({trip: picked})
  }
  return (
    <>
      <SwitchRow
        icon={busIcon}
        title={t('enroll.busSubscription')}
        value={busSubscription}
        onChange={isOn => change({busSubscription: isOn, ...(isOn ? {} : {bus: undefined, ...noTrip})})}
      />
      {busSubscription && mayAssign ? (
        <>
          <SelectionField
            hint={t('Choose bus')}
            icon={busIcon}
            value={bus?.name}
            onPress={pickBusForStudent}
            onClear={() => change({bus: undefined, ...noTrip})}
          />
          {bus ? (
            <SelectionField
              hint={t('notif.chooseTrip')}
              icon={pathIcon}
              value={trip?.name}
              // Without a trip, the bus would bring the student nowhere.
              obstacle={trip ? undefined : t('notif.chooseTrip')}
              onPress={pickTripForStudent}
            />
          ) : null}
        </>
      ) : null}
    </>
  )
}
