/*
 * Offers the fields for one column as a list, with the choice to leave the column out on top. The
 * sheet reads `mapping` to mark the current field and those taken elsewhere but never changes it:
 * a pick goes to the caller's `onPick`, and then the sheet closes.
 */
import {openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import type {ImportMapping, ImportTarget} from '#/features/student-import/importMapping'
import type {OfferedTarget} from '#/features/student-import/useImportTargets'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {tagIcon} from '#/icons/tagIcon'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

interface ImportTargetSheetProps {
  title: string
  /** The column's place. */
  index: number
  targets: readonly OfferedTarget[]
  mapping: ImportMapping
  /** Called without a field for a column that is to be left out. */
  onPick: (target: ImportTarget | undefined) => void
}

/** Lets the user choose a column's field; those that are taken name their column. */
export const showImportTargetSheet = (page: PageScope, sheet: ImportTargetSheetProps): Promise<unknown> =>
  openSheet(page, close => (
    <ImportTargetSheet
      {...sheet}
      onPick={target => {
        sheet.onPick(target)
        close()
      }}
    />
  ))

function ImportTargetSheet({title, index, targets, mapping, onPick}: ImportTargetSheetProps) {
  const {t} = useTexts()
  const chosen = mapping.columns[index]?.target
  // Gives the other column's key as text, or undefined. For a field that may repeat, only the
  // first other column is found.
  const otherColumnOf = (wanted: ImportTarget) =>
    Object.entries(mapping.columns).find(
      ([place, {target}]) => target === wanted && Number(place) !== index,
    )?.[0]
  const ignore = {
    key: 'ignore',
    label: t('Ignore'),
    icon: prohibitIcon,
    isChosen: !chosen,
    onPick: () => onPick(undefined),
  }
  const options = targets.map(({target, label}) => {
    // `other` is text, so the `0` of the first column is still truthy and shows as column 1.
    const other = otherColumnOf(target)
    return {
      key: target,
      label,
      detail: other && t('import.column', {number: Number(other) + 1}),
      isChosen: target === chosen,
      onPick: () => onPick(target),
    }
  })
  return <PickerSheet title={title} icon={tagIcon} options={[ignore, ...options]} />
}
