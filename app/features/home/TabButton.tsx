import type {StyleProp, ViewStyle} from 'react-native'
import {BadgeIcon, nameWithCount} from '#/components/BadgeIcon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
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
  style: StyleProp<ViewStyle>
}

export function TabButton({tab, isSelected, textSize, style}: TabButtonProps) {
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
      <Text
        size={textSize}
        weight={isSelected ? 'bold' : 'medium'}
        tone={isSelected ? 'accent' : 'muted'}
        numberOfLines={1}
        isRoomFixed
      >
        {t(tab.label)}
      </Text>
    </Pressable>
  )
}
