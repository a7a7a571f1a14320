import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {IconButton} from '#/components/IconButton'
import {pickMapPoint} from '#/components/map/pickMapPoint'
import {RowName} from '#/components/rowName'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {StopNumberBadge} from '#/features/bus-trip/StopNumberBadge'
import {showHomeLocationReviewSheet} from '#/features/student-locations/showHomeLocationReviewSheet'
import {type BusStudent, personFullName, pointForDirection} from '#/features/transport/records'
import {busIcon} from '#/icons/busIcon'
import {listNumbersIcon} from '#/icons/listNumbersIcon'
import {mapPinAreaIcon} from '#/icons/mapPinAreaIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {mapPinPlusIcon} from '#/icons/mapPinPlusIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Who rides on the trip that is chosen, stop by stop. */
export function RouteStudentsPanel() {
  const {t} = useTexts()
  const trip = useHolder(BusTripCubit)
  const {templates, selectedTemplateId, templateStudents} = useHolderState(trip)
  const {status, error, reload} = useLoads(trip, 'templateStudents')
  const template = templates.find(({id}) => id === selectedTemplateId)
  const reorder = async () => {
    if (!template) return
    await service(Router).push('/supervisor/template-order', template)
    void trip.selectTemplate(template)
  }
  return (
    <View style={{gap: 8}}>
      <View style={{flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8}}>
        <Text role="heading" variant="subtitle" weight="bold" grow>
          {t('Students on the route')}
        </Text>
        {template ? (
          <Button look="plain" icon={listNumbersIcon} label={t('Reorder students')} onPress={reorder} />
        ) : null}
      </View>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {template && status === 'loading' && templateStudents.length === 0 ? <Spinner size={32} /> : null}
      {templateStudents.length === 0 && (status === 'success' || !template) ? (
        <EmptyStateView icon={busIcon} message={t('No students on this trip — add them from bus edit')} />
      ) : null}
      {templateStudents.map((student, index) => (
        <RouteStudent key={student.id} student={student} number={index + 1} />
      ))}
    </View>
  )
}

function RouteStudent({student, number}: {student: BusStudent; number: number}) {
  const {t} = useTexts()
  const colors = useColors()
  const trip = useHolder(BusTripCubit)
  const direction = useHolderState(trip, state => state.direction)
  const name = personFullName(student.student)
  const page = usePage()
  const {student_profile: location} = student
  const home = pointForDirection(student, direction)
  const setHomeLocation = async () => {
    const chosen = await pickMapPoint({startPoint: home, title: name})
    if (chosen) await trip.setTemplateStudentStopPoint(student.id, chosen)
  }
  return (
    <RowName name={`${name} ${number}`}>
      <View style={{minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <StopNumberBadge number={number} color={colors.brand} />
        <Text weight="medium" grow>
          {name}
        </Text>
        {location?.location_review_pending ? (
          <IconButton
            icon={mapPinAreaIcon}
            color={colors.asText(colors.amber)}
            label={t('Location requests')}
            onPress={() =>
              showHomeLocationReviewSheet(page, {
                studentUserId: student.student_user_id,
                name,
                location,
                onReviewed: () => void trip.reload('templateStudents'),
              })
            }
          />
        ) : null}
        <IconButton
          icon={home ? mapPinIcon : mapPinPlusIcon}
          color={colors.asText(home ? colors.mutedText : colors.error)}
          label={t('Set home location')}
          onPress={setHomeLocation}
        />
      </View>
    </RowName>
  )
}
