import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {HolderList} from '#/components/HolderList'
import {IconLine} from '#/components/IconLine'
import {useMapPointChoice} from '#/components/map/useMapPointChoice'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {
  type MissingLocationStudent,
  MissingLocationsCubit,
} from '#/features/student-locations/MissingLocationsCubit'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {deviceMobileSlashIcon} from '#/icons/deviceMobileSlashIcon'
import {envelopeOpenIcon} from '#/icons/envelopeOpenIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {mapPinPlusIcon} from '#/icons/mapPinPlusIcon'
import {sealCheckIcon} from '#/icons/sealCheckIcon'
import {GradeSectionPills, type PlaceChoice} from '#/school/academic/GradeSectionPills'
import {classNameOf} from '#/school/students/records'
import {personFullName} from '#/school/transport/records'
import {mayAssignRiders, maySetHomes} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** Students without a home location: staff set it on the map, or ask the parents. */
export function MissingLocationsScreen() {
  const {t} = useTexts()
  const missing = useHolder(MissingLocationsCubit)
  const [search, setSearch] = useState('')
  const [place, setPlace] = useState<PlaceChoice>({})
  const grade_id = place.grade?.id
  const section_id = place.section?.id
  const isNarrowed = !!search || !!grade_id
  useLoad(() => missing.loadStudents({grade_id, section_id, search}), [grade_id, section_id, search])
  return (
    <Screen
      title={t('Students without location')}
      subtitle={t('Students whose home location is not set yet')}
    >
      <SearchBar
        hint={t('Search by name or student number…')}
        onSearch={text => setSearch(text.trim())}
        filters={<GradeSectionPills place={place} onChange={setPlace} />}
      />
      <HolderList
        holder={missing}
        part="students"
        search={search}
        rowHeight={156}
        nameOf={({user}) => personFullName(user)}
        header={<CountAndNotify />}
        empty={{
          icon: mapPinIcon,
          message: t(isNarrowed ? 'No students found' : 'Every student has a saved location'),
          detail: isNarrowed ? undefined : t('transport.people.whoRides'),
        }}
        row={(student: MissingLocationStudent) => <MissingLocationCard student={student} />}
      />
    </Screen>
  )
}

function CountAndNotify() {
  const {t} = useTexts()
  const page = usePage()
  const missing = useHolder(MissingLocationsCubit)
  const {total} = useHolderState(missing, state => state.students)
  const isBusy = useHolderState(missing, state => state.notifyingAll)
  const mayAsk = mayAssignRiders(useSession())
  const notifyAll = async () => {
    const isConfirmed = await showConfirmDialog(page, {
      title: t('Notify all'),
      message: t('Send a location request to all listed students? Already-notified students are skipped.'),
      confirmLabel: t('Notify all'),
    })
    if (!isConfirmed) return
    await saveOnce('location-requests', undefined, async () => {
      showAppSnackbar(t('{count} location requests sent', {count: await missing.notifyAll()}), 'success')
    })
  }
  return (
    <View style={[wrapped.medium, {paddingBottom: space.small}]}>
      <Text variant="title" weight="bold" grow="wrapping">
        {t('{count} students', {count: total})}
      </Text>
      {mayAsk ? (
        <Button
          icon={bellRingingIcon}
          label={t('Notify all')}
          isBusy={isBusy}
          onPress={() => void notifyAll()}
        />
      ) : null}
    </View>
  )
}

function MissingLocationCard({student}: {student: MissingLocationStudent}) {
  const {t} = useTexts()
  const colors = useColors()
  const missing = useHolder(MissingLocationsCubit)
  const {user_id} = student
  const isSaving = useHolderState(missing, state => state.savingIds.has(user_id))
  const isRequesting = useHolderState(missing, state => state.requestingIds.has(user_id))
  const session = useSession()
  const place = classNameOf(student)
  const choosePoint = useMapPointChoice(async home => {
    await missing.setHomeLocation(user_id, home)
    showAppSnackbar(t('Home location set'), 'success')
  })
  const askParents = () =>
    void saveOnce('location-request', user_id, async () => {
      await missing.requestLocation(user_id)
      showAppSnackbar(t('Location request sent'), 'success')
    })
  return (
    <SurfaceCard padding={space.medium} style={stacked.small}>
      <View style={stacked.tiny}>
        <Text weight="bold">{personFullName(student.user)}</Text>
        <View style={wrapped.small}>
          {place ? <Text tone="muted">{place}</Text> : null}
          {student.parent_app_active ? (
            <StatusChip isDense icon={sealCheckIcon} label={t('Parent activated the app')} color="#16A34A" />
          ) : (
            <StatusChip
              isDense
              icon={deviceMobileSlashIcon}
              label={t('Parent has not signed in')}
              color={colors.mutedText}
            />
          )}
        </View>
      </View>
      <View style={wrapped.small}>
        {maySetHomes(session) ? (
          <View style={{flexShrink: 1}}>
            <Button
              look="tinted"
              height={44}
              icon={mapPinPlusIcon}
              label={t('Set location on map')}
              isBusy={isSaving}
              onPress={() => void choosePoint({title: personFullName(student.user)})}
            />
          </View>
        ) : null}
        {student.location_request_sent_today ? (
          <IconLine icon={envelopeOpenIcon} text={t('Sent today')} />
        ) : mayAssignRiders(session) ? (
          <View style={{flexShrink: 1}}>
            <Button
              look="plain"
              height={44}
              icon={bellRingingIcon}
              label={t('Request location from parent')}
              isBusy={isRequesting}
              onPress={askParents}
            />
          </View>
        ) : null}
      </View>
    </SurfaceCard>
  )
}
