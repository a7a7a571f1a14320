/*
 * Lists the students who share a home and answers with the one who is tapped. Each row has a dot
 * in the colour of the student's pin, his name, and his trips as text. The colour comes from
 * `pinGroupOf` with the members of the chosen trip, the text from `studentTripText` with the trip
 * index. A tap passes the user id to `close`, which settles the promise.
 */
import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon} from '#/components/Icon'
import {MapDot} from '#/components/map/MapLegendDot'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {pinGroupColors, pinGroupOf} from '#/features/student-distribution/distributionPins'
import {studentTripText} from '#/features/student-distribution/tripLabel'
import type {DistributionStudent, TripIndex} from '#/features/student-distribution/tripMemberships'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {personFullName} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

interface StudentsAtSpotSheetProps {
  /**
   * Shown in the order given; each may appear only once, as the user id is the row's key.
   */
  students: readonly DistributionStudent[]
  /**
   * Should be loaded before the sheet opens: with an empty index each row would read "Without a
   * trip".
   */
  trips: TripIndex
  /** The students of the chosen trip. */
  members: ReadonlySet<string> | undefined
}

/** Asks for one of several students with the same home; answers with his user id. */
export const showStudentsAtSpotSheet = (
  page: PageScope,
  props: StudentsAtSpotSheetProps,
): Promise<string | undefined> =>
  openSheet<string>(page, close => <StudentsAtSpotSheet {...props} onPick={close} />)

/**
 * While `members` is undefined, a student of the chosen trip gets the dot of 'other', just as his
 * pin does.
 */
function StudentsAtSpotSheet({
  students,
  trips,
  members,
  onPick,
}: StudentsAtSpotSheetProps & {onPick: (userId: string) => void}) {
  const texts = useTexts()
  const colors = useColors()
  // The heading stands outside the scrolling part and so stays in view. `flexShrink` lets the
  // column give way when the list is taller than the sheet.
  return (
    <View style={{flexShrink: 1, gap: space.small}}>
      <Text role="heading" variant="subtitle" weight="bold">
        {texts.t('Students at this spot ({count})', {count: students.length})}
      </Text>
      <SheetScroll>
        {students.map(student => (
          <Pressable
            key={student.user_id}
            onPress={() => onPick(student.user_id)}
            style={[beside.medium, {minHeight: 56, paddingVertical: space.small}]}
          >
            <MapDot color={pinGroupColors[pinGroupOf(student, members)]} />
            <View style={{flex: 1}}>
              <Text weight="medium" numberOfLines={1}>
                {personFullName(student.user)}
              </Text>
              <Text variant="caption" tone="muted" numberOfLines={2}>
                {studentTripText(student, trips, texts)}
              </Text>
            </View>
            <Icon icon={caretRightIcon} size={20} color={colors.asText(colors.mutedText)} directional />
          </Pressable>
        ))}
      </SheetScroll>
    </View>
  )
}
