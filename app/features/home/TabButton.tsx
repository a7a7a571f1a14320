import type {StyleProp, ViewStyle} from 'react-native'
import {BadgeIcon, nameWithCount} from '#/components/BadgeIcon'
import {FittingText} from '#/components/FittingText'
import {Pressable} from '#/components/Pressable'
import type {NavTabItem} from '#/features/home/navigationTabs'
import {useBadgeCount} from '#/school/notifications/useBadgeCount'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface TabButtonProps {
  tab: NavTabItem
  isSelected: boolean
  textSize: number
  /** For its name. */
  room: number
  style: StyleProp<ViewStyle>
}

export function TabButton({tab, isSelected, textSize, room, style}: TabButtonProps) {
  const {t} = useTexts()
  const colors = useColors()
  const messages = useBadgeCount('messages_unread')
  const count = tab.countsMessages ? messages : 0
  return (
    <Pressable
      label={nameWithCount(t(tab.label), count)}
      role="tab"
      isChosen={isSelected}
      onPress={() => service(Router).go(tab.path)}
      style={style}
    >
      <BadgeIcon
        icon={tab.icon}
        size={24}
        look={isSelected ? 'fill' : 'line'}
        color={colors.asText(isSelected ? colors.brand : colors.mutedText)}
        count={count}
      />
      <FittingText
        text={t(tab.label)}
        room={room}
        size={textSize}
        weight={isSelected ? 'bold' : 'medium'}
        tone={isSelected ? 'accent' : 'muted'}
        numberOfLines={1}
      />
    </Pressable>
  )
}
