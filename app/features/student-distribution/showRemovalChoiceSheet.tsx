/*
 * Lets the user tick the trips that a student is to leave, and answers with their memberships. The
 * sheet remembers the trips to keep rather than those to remove, and derives the ticks, the button
 * and the answer from that one set. The button hands the list to `close`, which ends the sheet.
 */
import {useState} from 'react'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Text} from '#/components/Text'
import {tripLabel} from '#/features/student-distribution/tripLabel'
import type {TripMembership} from '#/features/student-distribution/tripMemberships'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import type {PageScope} from '#/state/useHolder'

interface RemovalChoiceSheetProps {
  memberships: readonly TripMembership[]
  onChoose: (chosen: readonly TripMembership[]) => void
}

/** Asks from which of his trips a student is to be taken. */
export const showRemovalChoiceSheet = (
  page: PageScope,
  memberships: readonly TripMembership[],
): Promise<readonly TripMembership[] | undefined> =>
  openSheet<readonly TripMembership[]>(page, close => (
    <RemovalChoiceSheet memberships={memberships} onChoose={close} />
  ))

function RemovalChoiceSheet({memberships, onChoose}: RemovalChoiceSheetProps) {
  const texts = useTexts()
  const {t} = texts
  // Empty at first, so the sheet opens with each trip ticked for removal.
  const [kept, setKept] = useState<ReadonlySet<string>>(new Set())
  // With trips a, b and c and b unticked, `kept` is {b}, the answer is a and c, and the button
  // reads "Remove" instead of "Remove all".
  const chosen = memberships.filter(({primaryTemplateId}) => !kept.has(primaryTemplateId))
  // Takes the id out in both cases and puts it back if the trip is to stay. A new set is needed,
  // as React would not render again for the same one changed in place.
  const choose = (id: string, isRemoved: boolean) => {
    const others = [...kept].filter(other => other !== id)
    setKept(new Set(isRemoved ? others : [...others, id]))
  }
  return (
    <SheetScroll contentContainerStyle={stacked.medium}>
      <Text role="heading" variant="subtitle" weight="bold">
        {t('What should be removed?')}
      </Text>
      {memberships.map(({row, templateIds, primaryTemplateId}) => (
        <CheckRow
          key={primaryTemplateId}
          title={tripLabel(row, texts, templateIds)}
          detail={templateIds.size > 1 ? t('Linked trips — removal covers pickup and return') : undefined}
          value={!kept.has(primaryTemplateId)}
          onChange={isRemoved => choose(primaryTemplateId, isRemoved)}
        />
      ))}
      <Button
        isWide
        isDestructive
        label={chosen.length < memberships.length ? t('Remove') : t('Remove all')}
        isDisabled={chosen.length === 0}
        onPress={() => onChoose(chosen)}
      />
    </SheetScroll>
  )
}
