import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {HolderView} from '#/components/HolderView'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {NavigationTile} from '#/components/NavigationTile'
import {RowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {SectionHeader} from '#/components/SectionHeader'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {addStudentToTrip} from '#/features/bus-setup/addStudentToTrip'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import {NoTripsYet} from '#/features/bus-setup/NoTripsYet'
import {openStaffAccountForm} from '#/features/bus-setup/openStaffAccountForm'
import {PairedTripsNote} from '#/features/bus-setup/PairedTripsNote'
import {showBusStudentPickerSheet} from '#/features/bus-setup/showBusStudentPickerSheet'
import {RouteStudentRow} from '#/features/student-locations/RouteStudentRow'
import {plusIcon} from '#/icons/plusIcon'
import {steeringWheelIcon} from '#/icons/steeringWheelIcon'
import {userGearIcon} from '#/icons/userGearIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {xIcon} from '#/icons/xIcon'
import {directionLook} from '#/school/transport/directionLook'
import {pairTripTemplates, tripPairName} from '#/school/transport/pairTripTemplates'
import {type BusRecord, personFullName, type TripTemplateRecord} from '#/school/transport/records'
import {showStaffPickerSheet} from '#/school/users/showStaffPickerSheet'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** A trip's crew and students. For a bus with several trips, the page asks for one first. */
export function ManageStudentsCrewScreen({extra}: ScreenProps<Pages['/supervisor/bus-people']>) {
  const {t} = useTexts()
  const detail = useHolder(BusDetailCubit)
  const {bus} = useHolderState(detail)
  const {busId, templateId} = typeof extra === 'string' ? {busId: extra} : extra
  useLoad(() => detail.loadBus(busId))
  useLoadingOverlay(
    useHolderState(detail, ({saving}) => saving),
    t('Saving'),
  )
  const trips = pairTripTemplates(bus?.trip_templates ?? [])
  // When a colleague has deleted the chosen trip, no other one takes its place: students would be put on that.
  const trip =
    templateId || trips.length > 1 ? trips.find(entry => entry.some(({id}) => id === templateId)) : trips[0]
  return (
    <Screen
      title={t(trip ? 'Trip people' : 'Manage students & crew')}
      subtitle={trip ? tripPairName(trip) : bus?.name}
    >
      <HolderView holder={detail} parts={['bus']}>
        {() => bus && (trip ? <TripPeople trip={trip[0]} /> : <TripChoice bus={bus} />)}
      </HolderView>
    </Screen>
  )
}

function TripChoice({bus}: {bus: BusRecord}) {
  const {t} = useTexts()
  const router = service(Router)
  const trips = pairTripTemplates(bus.trip_templates)
  if (trips.length === 0) {
    return <NoTripsYet onAdd={() => router.replace('/supervisor/bus-trips', bus.id)} />
  }
  return (
    <>
      <Text role="heading" variant="title">
        {t('Choose a trip')}
      </Text>
      {trips.map(entry => (
        <NavigationTile
          key={entry[0].id}
          icon={directionLook(entry[0]).icon}
          title={tripPairName(entry)}
          isChosen
          onPress={() => router.push('/supervisor/bus-people', {busId: bus.id, templateId: entry[0].id})}
        />
      ))}
    </>
  )
}

function TripPeople({trip}: {trip: TripTemplateRecord}) {
  const detail = useHolder(BusDetailCubit)
  useLoad(() => detail.loadTripStudents(trip.id), [trip.id])
  return (
    <>
      {trip.paired_template_id ? <PairedTripsNote /> : null}
      <Crew trip={trip} />
      <Riders trip={trip} />
    </>
  )
}

/** The question before a person is taken off a trip says that the account stays. */
const removalOf = (name: string, trip: TripTemplateRecord) => ({
  subject: name,
  message: translate(
    trip.paired_template_id ? 'Linked trips — removal covers pickup and return' : 'Remove from this trip',
  ),
  confirmLabel: translate('Delete'),
})

const withCount = (title: string, count: number) => (count > 0 ? `${title} (${count})` : title)

function Crew({trip}: {trip: TripTemplateRecord}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const detail = useHolder(BusDetailCubit)
  const mayChange = hasPermission(useSession(), 'BUS_MANAGE')
  const add = async (role: 'DRIVER' | 'SUPERVISOR') => {
    const onAddNew = () => openStaffAccountForm(page, {role, templateId: trip.id})
    const person = await showStaffPickerSheet(page, {role, onAddNew})
    if (person) void detail.assignCrew(trip.id, person.id)
  }
  const confirmRemoveCrew = async (userId: string, name: string) => {
    const isSure = await confirmDeletion(page, removalOf(name, trip))
    if (isSure) void detail.removeCrew(trip.id, userId)
  }
  return (
    <SectionHeader title={withCount(t('Trip crew'), trip.staff.length)}>
      {trip.staff.length === 0 ? <Text tone="muted">{t('No crew yet')}</Text> : null}
      {trip.staff.map(({user_id, user}) => {
        const name = personFullName(user)
        return (
          <RowName key={user_id} name={name}>
            <View style={[beside.medium, {minHeight: 44}]}>
              <Icon
                icon={user.role === 'DRIVER' ? steeringWheelIcon : userGearIcon}
                size={22}
                color={colors.asText(colors.brand)}
              />
              <Text weight="medium" grow>
                {name}
              </Text>
              {mayChange ? (
                <IconButton
                  icon={xIcon}
                  label={t('Delete')}
                  onPress={() => confirmRemoveCrew(user_id, name)}
                />
              ) : null}
            </View>
          </RowName>
        )
      })}
      {mayChange ? (
        <View style={wrapped.small}>
          <Button look="tinted" icon={plusIcon} label={t('Add driver')} onPress={() => add('DRIVER')} />
          <Button
            look="tinted"
            icon={plusIcon}
            label={t('Add supervisor')}
            onPress={() => add('SUPERVISOR')}
          />
        </View>
      ) : null}
    </SectionHeader>
  )
}

function Riders({trip}: {trip: TripTemplateRecord}) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(BusDetailCubit)
  const {students} = useHolderState(detail)
  const {status, error, reload} = useLoads(detail, 'students')
  useReturn(() => void reload())
  const remove = async (busStudentId: string, name: string) => {
    const isSure = await confirmDeletion(page, removalOf(name, trip))
    if (isSure) void detail.removeStudentFromTrip(trip.id, busStudentId)
  }
  return (
    <SectionHeader title={withCount(t('Students'), students.length)}>
      <View style={{flexDirection: 'row'}}>
        <Button
          look="tinted"
          icon={userPlusIcon}
          label={t('studentPicker.multi.title')}
          onPress={() =>
            showBusStudentPickerSheet(page, student => addStudentToTrip(page, detail, trip, student))
          }
        />
      </View>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {status === 'loading' && students.length === 0 ? <Spinner size={32} /> : null}
      {status === 'success' && students.length === 0 ? (
        <EmptyStateView message={t('No students on this trip yet')} />
      ) : null}
      {students.map((student, index) => (
        <RouteStudentRow
          key={student.id}
          student={student}
          number={index + 1}
          onHomeChosen={point => detail.setStudentHomePoint(student.id, point)}
          onReviewed={() => void detail.reload('students')}
        >
          <IconButton
            icon={xIcon}
            label={t('Delete')}
            onPress={() => remove(student.id, personFullName(student.student))}
          />
        </RouteStudentRow>
      ))}
    </SectionHeader>
  )
}
