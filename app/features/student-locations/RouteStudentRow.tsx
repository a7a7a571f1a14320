import type {ReactNode} from 'react'
import {View} from 'react-native'
import {IconButton} from '#/components/IconButton'
import {useMapPointChoice} from '#/components/map/useMapPointChoice'
import {RowName} from '#/components/rowName'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {showBusStudentSheet} from '#/features/student-locations/showBusStudentSheet'
import {mapPinAreaIcon} from '#/icons/mapPinAreaIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {mapPinPlusIcon} from '#/icons/mapPinPlusIcon'
import type {MapPoint} from '#/platform/map/MapPoint'
import {type BusStudent, personFullName, pointForDirection} from '#/school/transport/records'
import {StopNumberBadge} from '#/school/transport/StopNumberBadge'
import {maySetHomes} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface RouteStudentRowProps {
  student: BusStudent
  /** The number of the stop. */
  number: number
  /** Saves the home; rejects when that fails, which has been told. */
  onHomeChosen: (point: MapPoint) => Promise<unknown>
  /** Called after a decision on the parent's suggestion. */
  onReviewed: () => void
  /** Further buttons for the student. */
  children?: ReactNode
}

/** A student of a trip before it begins, with the number and the place of his stop. */
export function RouteStudentRow({student, number, onHomeChosen, onReviewed, children}: RouteStudentRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const name = personFullName(student.student)
  const {student_profile: location} = student
  // The place to which some students are brought on the way home stays as it is.
  const home = pointForDirection(student, 'GO_TO_SCHOOL')
  const maySet = maySetHomes(useSession())
  const mayReview = maySet && location?.location_review_pending
  const choosePoint = useMapPointChoice(onHomeChosen)
  const review = () =>
    location &&
    showBusStudentSheet(page, {studentUserId: student.student_user_id, name, location, onReviewed})
  return (
    <RowName name={`${name} ${number}`}>
      <View style={[beside.medium, {minHeight: 44}]}>
        <StopNumberBadge number={number} color={colors.brand} />
        <View style={{flex: 1}}>
          <Text weight="medium">{name}</Text>
          <View style={wrapped.small}>
            <Text variant="caption" tone={home ? 'muted' : 'error'}>
              {t(home ? 'Home location set' : 'Home not set')}
            </Text>
            {mayReview ? <StatusChip isDense label={t('Needs review')} color={colors.amber} /> : null}
          </View>
        </View>
        <View style={{flexDirection: 'row'}}>
          {mayReview ? (
            <IconButton
              icon={mapPinAreaIcon}
              color={colors.asText(colors.amber)}
              label={t('Location requests')}
              onPress={review}
            />
          ) : null}
          {maySet ? (
            <IconButton
              icon={home ? mapPinIcon : mapPinPlusIcon}
              color={colors.asText(home ? colors.mutedText : colors.error)}
              label={t('Set home location')}
              onPress={() => void choosePoint({startPoint: home, title: name})}
            />
          ) : null}
          {children}
        </View>
      </View>
    </RowName>
  )
}
