import type {Ref} from 'react'
import {View, type ViewStyle} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable, type PressableProps} from '#/components/Pressable'
import {useNameInRow} from '#/components/rowName'
import {Spinner} from '#/components/Spinner'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, faded, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export interface ButtonProps extends Pick<PressableProps, 'movesAway'> {
  label: string
  onPress: () => void
  icon?: IconShape | undefined
  /** Turns the icon round where people read from right to left. */
  directional?: boolean
  /** Filled for a page's main action, tinted beside it, plain for what is seldom wanted. */
  look?: 'filled' | 'tinted' | 'plain'
  isDestructive?: boolean
  isBusy?: boolean
  isDisabled?: boolean
  /** Takes the whole width. */
  isWide?: boolean
  /** Stands beside others, as wide and as high as they are. */
  isEqual?: boolean
  /** Begins a plain button's words in line with the text around it. */
  isFlush?: boolean
  height?: number
  ref?: Ref<View>
}

export function Button({
  label,
  onPress,
  icon,
  directional = false,
  look = 'filled',
  isDestructive = false,
  isBusy = false,
  isDisabled = false,
  isWide = false,
  isEqual = false,
  isFlush = false,
  height = 48,
  movesAway = false,
  ref,
}: ButtonProps) {
  const inRow = useNameInRow(label)
  const colors = useColors()
  const isLarge = useIsTextLarge()
  // Beside other buttons, large words need all the room there is.
  const isTight = isEqual && isLarge
  const color = isDestructive ? colors.error : colors.brand
  const content = look === 'filled' ? colors.onFill : colors.asText(color)
  const grounds: {readonly [look: string]: ViewStyle} = {
    filled: {backgroundColor: colors.asFill(color)},
    tinted: {backgroundColor: withOpacity(color, tinted)},
    plain: {},
  }
  return (
    <Pressable
      ref={ref!}
      label={inRow}
      // Not `disabled`: a browser would take the focus away, and the keyboard begin again at the page's top.
      onPress={isBusy ? undefined : onPress}
      disabled={isDisabled}
      movesAway={movesAway}
      aria-busy={isBusy}
      style={[
        {
          minHeight: height,
          minWidth: 44,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: space.small,
          maxWidth: '100%',
          // A wide button's words stand in its middle anyway.
          paddingHorizontal: look === 'plain' || isLarge || isWide || isEqual ? space.medium : 20,
          paddingVertical: space.tight,
          borderRadius: corners.larger,
          alignSelf: isWide || isEqual ? 'stretch' : 'auto',
        },
        isEqual && {flex: 1},
        isTight && {paddingHorizontal: space.tight},
        isFlush && {alignSelf: 'flex-start', marginStart: -space.medium},
        grounds[look],
        isDisabled && {opacity: faded},
      ]}
    >
      {isBusy ? (
        <Spinner size={20} color={content} />
      ) : (
        <>
          {icon && !isTight ? <Icon icon={icon} size={20} color={content} directional={directional} /> : null}
          <View style={{flexShrink: 1}}>
            <Text color={content} weight="medium" align={isFlush ? undefined : 'center'}>
              {label}
            </Text>
          </View>
        </>
      )}
    </Pressable>
  )
}
