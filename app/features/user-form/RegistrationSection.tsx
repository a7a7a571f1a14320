import {View} from 'react-native'
import {DateField} from '#/components/DateField'
import {FoldingSection} from '#/components/FoldingSection'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {addDays, formatIsoDate} from '#/components/format/dates'
import {termKindLabel} from '#/components/format/termLabels'
import {LabelValueText} from '#/components/LabelValueText'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {SwitchRow} from '#/components/SwitchRow'
import {AcademicCalendarCubit} from '#/features/academic/AcademicCalendarCubit'
import {showGradePickerSheet} from '#/features/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/features/academic/showSectionPickerSheet'
import {pickTripOfBus} from '#/features/transport/pickTripOfBus'
import {showBusPickerSheet} from '#/features/transport/showBusPickerSheet'
import {chooseGrade} from '#/features/user-form/fees'
import {useErrorsAt, useUserForm} from '#/features/user-form/useUserForm'
import {busIcon} from '#/icons/busIcon'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {pathIcon} from '#/icons/pathIcon'
import {hasPermission} from '#/session/permissions'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {runSingleFlight} from '#/state/runSingleFlight'
import {useHolderState, usePage} from '#/state/useHolder'

/** Where a new student will sit, from when, and on which bus. */
export function RegistrationSection() {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  const {busFeatureEnabled} = useSession()
  const {grade, section, enrollment_date} = form
  return (
    <FoldingSection
      icon={identificationCardIcon}
      title={t('enroll.registration')}
      summary={[grade?.name, section?.name].filter(Boolean).join(' — ') || t('Optional')}
      isOpenAtFirst
      reasonToOpen={useErrorsAt('grade_id', 'section_id', 'enrollment_date')}
    >
      <ClassFields />
      <TermChoice />
      {busFeatureEnabled ? <BusFields /> : null}
      <DateField
        label={t('Enrollment Date')}
        hint={t('Select Date')}
        value={enrollment_date}
        from="2000-01-01"
        to={formatIsoDate(addDays(new Date(), 366))}
        onChange={day => change({enrollment_date: day})}
      />
    </FoldingSection>
  )
}

function ClassFields() {
  const {t} = useTexts()
  const page = usePage()
  const {form, change} = useUserForm()
  const {grade, section} = form
  const pickGrade = async () => {
    const picked = await showGradePickerSheet(page, {allLabel: t('Without grade')})
    if (picked) change(present => chooseGrade(present, picked.id ? picked : undefined))
  }
  const pickSection = async () => {
    if (!grade) return showAppSnackbar(t('Select grade first'), 'warning')
    const picked = await showSectionPickerSheet(page, {gradeId: grade.id, allLabel: t('Without section')})
    if (picked) change({section: picked.id ? {id: picked.id, name: picked.name} : undefined})
  }
  return (
    <>
      <SelectionField
        label={t('Grade')}
        hint={t('Without grade')}
        icon={graduationCapIcon}
        value={grade?.name}
        onPress={pickGrade}
      />
      {/* A tap says what is missing, so the field itself stays alive. */}
      <View role="group" aria-disabled={!grade} style={{opacity: grade ? 1 : 0.55}}>
        <SelectionField
          label={t('Section')}
          hint={t('Without section')}
          icon={doorIcon}
          value={section?.name}
          onPress={pickSection}
        />
      </View>
    </>
  )
}

/** Most students come for the whole year. */
function TermChoice() {
  const texts = useTexts()
  const {form, change} = useUserForm()
  const {currentAcademicYearId} = useSession()
  const calendar = service(AcademicCalendarCubit)
  const {termsByYear} = useHolderState(calendar)
  const terms = termsByYear.get(currentAcademicYearId) ?? []
  useLoadOfYear(yearId => yearId && calendar.ensureTermsLoaded(yearId))
  if (terms.length === 0) return null
  const label = texts.t('enroll.scope')
  return (
    <View style={{gap: 6}}>
      <LabelValueText text={label} />
      <SegmentedChoice
        label={label}
        options={[
          {value: undefined, label: texts.t('enroll.fullYear')},
          ...terms.map(({id, semester}) => ({value: id, label: termKindLabel(semester, texts)})),
        ]}
        value={form.enrollment_term_id}
        onChange={enrollment_term_id => change({enrollment_term_id})}
      />
    </View>
  )
}

const noTrip = {trip: undefined}

function BusFields() {
  const {t} = useTexts()
  const page = usePage()
  const {form, change} = useUserForm()
  const {busSubscription, bus, trip} = form
  const mayAssign = hasPermission(useSession(), 'BUS_STUDENT_ASSIGN')
  const pickBus = async () => {
    const picked = await showBusPickerSheet(page)
    if (picked) change({bus: picked, ...noTrip})
  }
  const pickTrip = async () => {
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
          <SelectionField hint={t('Choose bus')} icon={busIcon} value={bus?.name} onPress={pickBus} />
          {bus ? (
            <SelectionField
              hint={t('notif.chooseTrip')}
              icon={pathIcon}
              value={trip?.name}
              onPress={pickTrip}
            />
          ) : null}
        </>
      ) : null}
    </>
  )
}
