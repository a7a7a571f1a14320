import {useContext} from 'react'
import {View} from 'react-native'
import {CardGround} from '#/components/CardGround'
import {FieldProblem} from '#/components/FieldProblem'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {useCardLook} from '#/components/useCardLook'
import {useFieldProblem} from '#/components/useFieldProblem'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {lockIcon} from '#/icons/lockIcon'
import {useFieldState} from '#/platform/field-state'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface NavigationTileProps {
  icon: IconShape
  title: string
  onPress: () => void
  /** The title names the choice that was made, and no longer asks for it. */
  isChosen?: boolean
  /** Only shows a lock: the page decides what a tap does then. */
  isLocked?: boolean
}

/** Leads to a choice or to another page. Where a choice is missing, its user is led here as to a field. */
export function NavigationTile({
  icon,
  title,
  onPress,
  isChosen = false,
  isLocked = false,
}: NavigationTileProps) {
  const colors = useColors()
  const muted = colors.asText(colors.mutedText)
  const card = useCardLook()
  const isOnPage = useContext(CardGround) === 0
  const {frame, control, problem} = useFieldProblem<View>({label: title, value: title})
  const heard = useFieldState(problem !== undefined, false)
  const tile = (
    <Pressable
      ref={control}
      {...heard.chosen}
      onPress={onPress}
      style={[
        beside.medium,
        {padding: space.large, borderRadius: corners.larger},
        isOnPage ? card : {backgroundColor: colors.mutedSurface},
      ]}
    >
      <Icon icon={icon} size={22} color={isChosen ? colors.asText(colors.brand) : muted} />
      <Text weight={isChosen ? 'medium' : 'regular'} tone={isChosen ? 'text' : 'muted'} grow>
        {title}
      </Text>
      <Icon icon={isLocked ? lockIcon : caretRightIcon} size={16} color={muted} directional={!isLocked} />
    </Pressable>
  )
  return (
    <View ref={frame} style={stacked.tight}>
      {tile}
      <FieldProblem text={problem} heard={heard.problem} />
    </View>
  )
}
