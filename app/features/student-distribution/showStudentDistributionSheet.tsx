/*
 * Shows a student's name, school facts and trips, and offers the changes that make sense for him.
 * It changes nothing itself: a button hands its action to `close`, and the caller of
 * `showStudentDistributionSheet` carries it out. Which buttons appear depends on whether he has
 * trips, whether a trip is chosen on the map, and whether he is on that one.
 */
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Text} from '#/components/Text'
import type {FocusedTrip} from '#/features/student-distribution/StudentDistributionCubit'
import {tripLabel} from '#/features/student-distribution/tripLabel'
import {
  type DistributionStudent,
  isSameTrip,
  templateIdsOf,
} from '#/features/student-distribution/tripMemberships'
import {pathIcon} from '#/icons/pathIcon'
import {swapIcon} from '#/icons/swapIcon'
import {userMinusIcon} from '#/icons/userMinusIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import type {BusOverviewRow} from '#/school/transport/busOverviewRows'
import {personFullName} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import type {PageScope} from '#/state/useHolder'

/** Onto the chosen trip or off it, onto another trip, off some trips, or on to the page of the student's own trip. */
type DistributionSheetAction = 'thisTrip' | 'changeTrip' | 'removeFromTrip' | 'manageTrip'

interface StudentDistributionSheetProps {
  student: DistributionStudent
  /** The student's trips. */
  rows: readonly BusOverviewRow[]
  /**
   * The trip chosen on the map, if there is one. Its `members` may still be undefined, and then
   * the button for this trip is disabled.
   */
  focus: FocusedTrip | undefined
}

/** Shows a student and his trips, and asks for a change. */
export const showStudentDistributionSheet = (
  page: PageScope,
  props: StudentDistributionSheetProps,
): Promise<DistributionSheetAction | undefined> =>
  openSheet<DistributionSheetAction>(page, close => <StudentDistributionSheet {...props} onChoose={close} />)

function StudentDistributionSheet({
  student,
  rows,
  focus,
  onChoose,
}: StudentDistributionSheetProps & {onChoose: (action: DistributionSheetAction) => void}) {
  const texts = useTexts()
  const {t} = texts
  const hasTrip = rows.length > 0
  // Also false while the members are unknown, so it does not prove that he is off the trip.
  const isMember = focus?.members?.has(student.user_id) ?? false
  // Compared by the trip's first ride and not by object, as the two rows may come from different
  // loads. Where this holds, there is no other trip to manage; if he is also a known member, the
  // general removal is left out too, as the button for this trip already does it.
  const isOnlyOnFocus = !!focus && rows.length === 1 && isSameTrip(rows[0]!, focus.row)
  // The grade of the section goes before the student's own. Facts that are missing or blank are
  // dropped, so no label stands without a value.
  const facts = [
    [t('Grade'), student.section?.grade?.name ?? student.grade?.name],
    [t('Section'), student.section?.name],
    [t('Building'), student.building],
  ].filter(([, value]) => value?.trim())
  // A member can leave, a student with other trips moves, and one without any is added. All three
  // answer 'thisTrip'; the caller works out the direction again from the members.
  const thisTrip = () => {
    if (isMember) return {icon: userMinusIcon, label: t('Remove from this trip')}
    return hasTrip
      ? {icon: swapIcon, label: t('Move to this trip')}
      : {icon: userPlusIcon, label: t('Add to this trip')}
  }
  return (
    <SheetScroll contentContainerStyle={stacked.medium}>
      <View style={stacked.tiny}>
        <Text role="heading" variant="title">
          {personFullName(student.user)}
        </Text>
        {facts.map(([label, value]) => (
          <Text key={label} tone="muted">
            {label}: {value?.trim()}
          </Text>
        ))}
      </View>
      {hasTrip ? (
        <View style={stacked.tiny}>
          <Text weight="bold">{t('transport.dist.currentTrips')}</Text>
          {rows.map(row => {
            // The rides of this trip that he really takes. If he has one of a trip's two rides,
            // the label adds "Pickup" or "Return"; with both it adds nothing.
            const own = new Set(templateIdsOf(row).filter(id => student.tripTemplateIds.has(id)))
            return <Text key={row.templates[0].id}>{tripLabel(row, texts, own)}</Text>
          })}
        </View>
      ) : (
        <Text>{t('Without a trip')}</Text>
      )}
      {focus ? (
        <View style={stacked.tiny}>
          <Text tone="accent">
            {t('Selected trip')}: {tripLabel(focus.row, texts)}
          </Text>
          <Button
            {...thisTrip()}
            isWide
            isDestructive={isMember}
            isDisabled={!focus.members}
            onPress={() => onChoose('thisTrip')}
          />
        </View>
      ) : null}
      <View style={stacked.small}>
        <Button
          isWide
          look={focus ? 'tinted' : 'filled'}
          icon={swapIcon}
          label={t(hasTrip ? 'transport.dist.moveToOther' : 'Add to a trip')}
          onPress={() => onChoose('changeTrip')}
        />
        {hasTrip && !(isMember && isOnlyOnFocus) ? (
          <Button
            isWide
            look="tinted"
            icon={userMinusIcon}
            label={t('transport.dist.removeFromTrip')}
            onPress={() => onChoose('removeFromTrip')}
          />
        ) : null}
        {hasTrip && !isOnlyOnFocus ? (
          <Button
            isWide
            look="plain"
            icon={pathIcon}
            label={t("Pick the student's trip to manage it")}
            onPress={() => onChoose('manageTrip')}
          />
        ) : null}
      </View>
    </SheetScroll>
  )
}
