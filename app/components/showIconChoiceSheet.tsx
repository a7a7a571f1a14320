import {openSheet} from '#/components/floating/openSheet'
import type {IconShape} from '#/components/Icon'
import {PickerSheet} from '#/components/PickerSheet'
import type {PageScope} from '#/state/useHolder'

interface IconChoice<Option> {
  title: string
  /** Stands before every option. */
  icon: IconShape
  options: readonly Option[]
  /** The present one, which is marked. */
  chosenId?: string
}

/** Lets the user pick one of a few named things that are loaded already. */
export const showIconChoiceSheet = <Option extends {readonly id: string; readonly name: string}>(
  page: PageScope,
  {options, chosenId, ...sheet}: IconChoice<Option>,
): Promise<Option | undefined> =>
  openSheet<Option>(page, close => (
    <PickerSheet
      {...sheet}
      emptyText=""
      options={options.map(option => ({
        key: option.id,
        label: option.name,
        isChosen: option.id === chosenId,
        onPick: () => close(option),
      }))}
    />
  ))
