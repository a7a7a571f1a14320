import type {ReactNode} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {TapShield} from '#/components/floating/TapShield'
import {Icon, type IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {Spinner} from '#/components/Spinner'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {beside} from '#/shell/theme/layouts'
import {corners, faded, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {Loads} from '#/state/useLoads'

export interface PickerSheetOption {
  readonly key: string
  readonly label: string
  readonly detail?: string | undefined
  readonly badge?: string | undefined
  readonly icon?: IconShape
  readonly color?: string
  /** This option is chosen now. */
  readonly isChosen?: boolean
  /** The option is shown but cannot be picked; its badge says why. */
  readonly isDisabled?: boolean
  readonly onPick: () => void
}

interface PickerSheetProps {
  title: string
  /** Beside the title: a way back to the choice before. */
  leading?: ReactNode
  icon: IconShape
  emptyText?: string
  options: readonly PickerSheetOption[]
  /** How the options' loading stands; left out when they are there already. */
  loads?: Loads | undefined
}

/** Lets the user pick one of a short list. */
export function PickerSheet({title, leading, icon, emptyText = '', options, loads}: PickerSheetProps) {
  const content = () => {
    if (loads?.status === 'failure') return <ErrorView error={loads.error} onRetry={loads.reload} />
    if (loads && loads.status !== 'success') return <Waiting />
    if (options.length === 0) return <EmptyListView message={emptyText} icon={icon} />
    return options.map(option => <Option key={option.key} option={option} usualIcon={icon} />)
  }
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <View style={beside.tiny}>
        {leading}
        <Text role="heading" variant="title">
          {title}
        </Text>
      </View>
      <SheetScroll contentContainerStyle={{minHeight: 200, gap: space.small}}>{content()}</SheetScroll>
      {/* When other options come, the second tap of a double tap must not pick one. */}
      <TapShield key={`${title} ${loads?.status}`} />
    </View>
  )
}

function Waiting() {
  return (
    <View style={{flexGrow: 1, justifyContent: 'center'}}>
      <Spinner size={32} />
    </View>
  )
}

function Option({option, usualIcon}: {option: PickerSheetOption; usualIcon: IconShape}) {
  const {label, detail, badge, icon, color, isChosen, isDisabled = false, onPick} = option
  const colors = useColors()
  return (
    <Pressable
      onPress={onPick}
      disabled={isDisabled}
      isChosen={isChosen}
      style={{
        opacity: isDisabled ? faded : 1,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.large,
        padding: space.medium,
        borderRadius: corners.large,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <IconTile icon={icon ?? usualIcon} color={color ?? colors.brand} />
      <View style={{flex: 1, gap: space.hair}}>
        <Text weight="medium">{label}</Text>
        {detail ? (
          <Text variant="caption" tone="muted">
            {detail}
          </Text>
        ) : null}
        {badge && !isDisabled ? <StatusChip label={badge} color={colors.brand} isDense /> : null}
      </View>
      {isDisabled ? (
        badge && <StatusChip label={badge} color={colors.amber} isDense />
      ) : isChosen ? (
        <Icon icon={checkCircleIcon} size={22} look="fill" color={colors.asText(colors.brand)} />
      ) : (
        <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
      )}
    </Pressable>
  )
}
