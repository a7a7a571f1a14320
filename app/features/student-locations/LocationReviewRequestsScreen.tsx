import {View} from 'react-native'
import {formatDateMedium} from '#/components/format/dates'
import {isolatedName} from '#/components/format/isolatedText'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {
  type LocationReviewRequestItem,
  LocationReviewRequestsCubit,
} from '#/features/student-locations/LocationReviewRequestsCubit'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {clockIcon} from '#/icons/clockIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {classNameOf} from '#/school/students/records'
import {personFullName} from '#/school/transport/records'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad} from '#/state/useHolder'

/** The home locations that parents suggest, for staff to decide on. */
export function LocationReviewRequestsScreen() {
  const {t} = useTexts()
  const requests = useHolder(LocationReviewRequestsCubit)
  useLoad(() => requests.loadRequests())
  const open = (student: LocationReviewRequestItem) =>
    service(Router).push('/supervisor/location-review-requests/review', {
      studentUserId: student.user_id,
      name: personFullName(student.user),
      location: student,
      onReviewed: () => requests.removeReviewed(student.user_id),
    })
  return (
    <Screen title={t('Location change requests')} subtitle={t('Parent location suggestions awaiting review')}>
      <HolderList
        holder={requests}
        part="requests"
        rowHeight={112}
        nameOf={({user}) => personFullName(user)}
        empty={{icon: listChecksIcon, message: t('No pending location change requests')}}
        row={(student: LocationReviewRequestItem) => (
          <RequestCard student={student} onPress={() => void open(student)} />
        )}
      />
    </Screen>
  )
}

function RequestCard({student, onPress}: {student: LocationReviewRequestItem; onPress: () => void}) {
  const {t, language} = useTexts()
  const colors = useColors()
  const place = classNameOf(student)
  const day =
    student.parent_location_changed_at && formatDateMedium(student.parent_location_changed_at, language)
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="bold" numberOfLines={1}>
            {personFullName(student.user)}
          </Text>
          {place ? <Text tone="muted">{isolatedName(place)}</Text> : null}
          {day ? (
            <Text variant="caption" tone="muted">
              {t('Requested')}: {day}
            </Text>
          ) : null}
          <View style={{flexDirection: 'row'}}>
            <StatusChip isDense icon={clockIcon} label={t('Needs review')} color="#F59E0B" />
          </View>
        </View>
        <Icon icon={caretRightIcon} size={20} color={colors.asText(colors.mutedText)} directional />
      </View>
    </SurfaceCard>
  )
}
