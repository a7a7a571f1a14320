import {useState} from 'react'
import {ScrollView, useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {openSheet} from '#/components/floating/openSheet'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {useAskBeforeDismissing} from '#/components/useAskBeforeDismissing'
import {
  groupPermissionsByCategory,
  type PermissionGroup,
  permissionCategoryIcon,
  permissionCategoryLabel,
  permissionKeys,
  permissionLabel,
} from '#/features/roles/permissionCatalogue'
import {checkSquareIcon} from '#/icons/checkSquareIcon'
import {minusSquareIcon} from '#/icons/minusSquareIcon'
import {squareIcon} from '#/icons/squareIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {equalValues} from '#/state/equalValues'
import type {PageScope} from '#/state/useHolder'

/** Lets the user tick a role's permissions; undefined when the sheet is left. */
export const pickPermissions = (
  page: PageScope,
  chosen: readonly string[],
): Promise<readonly string[] | undefined> =>
  openSheet<readonly string[]>(page, close => <PermissionPickerSheet chosen={chosen} onDone={close} />)

interface PermissionPickerSheetProps {
  chosen: readonly string[]
  onDone: (keys?: readonly string[]) => void
}

const groups = groupPermissionsByCategory(permissionKeys)

function PermissionPickerSheet({chosen, onDone}: PermissionPickerSheetProps) {
  const {t} = useTexts()
  const {height} = useWindowDimensions()
  const [keys, setKeys] = useState(chosen)
  useAskBeforeDismissing(!equalValues(keys, chosen), false, () => onDone())
  const tick = (changed: readonly string[], isTicked: boolean) => {
    const others = keys.filter(key => !changed.includes(key))
    // Permissions that were ticked before keep their order.
    setKeys(isTicked ? [...keys, ...changed.filter(key => !keys.includes(key))] : others)
  }
  return (
    <View style={{flexShrink: 1, height: height * 0.85, gap: space.medium}}>
      <Text role="heading" variant="title">
        {t('Select Permissions')}
      </Text>
      <ScrollView contentContainerStyle={stacked.medium}>
        {groups.map(group => (
          <Group key={group.category} group={group} ticked={keys} onTick={tick} />
        ))}
      </ScrollView>
      <Button
        isWide
        label={`${t('Confirm')} — ${t('{count} permissions', {count: keys.length})}`}
        onPress={() => onDone(keys)}
      />
    </View>
  )
}

interface GroupProps {
  group: PermissionGroup
  ticked: readonly string[]
  onTick: (keys: readonly string[], isTicked: boolean) => void
}

function Group({group: {category, keys}, ticked, onTick}: GroupProps) {
  const texts = useTexts()
  const colors = useColors()
  const count = keys.filter(key => ticked.includes(key)).length
  const isAll = count === keys.length
  const box = isAll ? checkSquareIcon : count > 0 ? minusSquareIcon : squareIcon
  return (
    <View
      style={{
        paddingHorizontal: space.medium,
        borderRadius: corners.large,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Pressable
        role="checkbox"
        aria-checked={isAll || (count > 0 && 'mixed')}
        onPress={() => onTick(keys, !isAll)}
        style={[beside.medium, {minHeight: 52}]}
      >
        <Icon
          icon={box}
          look={count > 0 ? 'fill' : 'line'}
          color={colors.asText(count > 0 ? colors.brand : colors.mutedText)}
        />
        <Text weight="bold" grow>
          {permissionCategoryLabel(category, texts)}
        </Text>
        <Icon icon={permissionCategoryIcon(category)} size={20} color={colors.asText(colors.mutedText)} />
      </Pressable>
      <View style={{paddingStart: space.larger, paddingBottom: space.tiny}}>
        {keys.map(key => (
          <CheckRow
            key={key}
            title={permissionLabel(key, texts)}
            value={ticked.includes(key)}
            onChange={isTicked => onTick([key], isTicked)}
          />
        ))}
      </View>
    </View>
  )
}
