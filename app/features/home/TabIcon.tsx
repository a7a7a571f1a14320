import {BadgeIcon} from '#/components/BadgeIcon'
import type {NavTabItem} from '#/features/home/navigationTabs'
import {useBadgeCount} from '#/features/notifications/useBadgeCount'
import {useColors} from '#/shell/theme/useColors'

export function TabIcon({tab, isSelected}: {tab: NavTabItem; isSelected: boolean}) {
  const colors = useColors()
  const messages = useBadgeCount('messages_unread')
  return (
    <BadgeIcon
      icon={tab.icon}
      size={24}
      look={isSelected ? 'fill' : 'line'}
      color={colors.asText(isSelected ? colors.brand : colors.mutedText)}
      count={tab.countsMessages ? messages : 0}
    />
  )
}
