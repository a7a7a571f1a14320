import {View} from 'react-native'
import {Dot} from '#/components/Dot'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {IconTile} from '#/components/IconTile'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {NotificationsBloc} from '#/features/notifications/NotificationsBloc'
import {notificationCategoryLook} from '#/features/notifications/notificationCategoryLook'
import {notificationCentre, notificationTargetFor} from '#/features/notifications/notificationTarget'
import {notificationBody, notificationTitle} from '#/features/notifications/notificationText'
import {postTypeLabel} from '#/features/post-types/postTypeLook'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import type {SchoolNotificationItem} from '#/school/notifications/NotificationsRepository'
import {fullNameOf} from '#/session/fullNameOf'
import {SessionCubit} from '#/session/SessionCubit'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import type {AppPalette} from '#/shell/theme/AppPalette'
import {beside, columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder} from '#/state/useHolder'

const typeLook = (type: string, colors: AppPalette) => {
  if (type === 'HOMEWORK') return {icon: notePencilIcon, color: colors.indigo}
  if (type === 'WARNING') return {icon: warningCircleIcon, color: colors.warning}
  return {icon: megaphoneSimpleIcon, color: colors.brand}
}

/** One notification; a tap opens its page. */
export function NotificationCentreCard({item}: {item: SchoolNotificationItem}) {
  const texts = useTexts()
  const {t, language} = texts
  const colors = useColors()
  const notifications = useHolder(NotificationsBloc)
  const {notification, is_read} = item
  const {type, category, sender} = notification
  const {icon, color} = typeLook(type, colors)
  const look = category ? notificationCategoryLook(category) : undefined
  const kind = look ? t(look.label) : postTypeLabel(type, texts)
  const time = useTimeAgo(notification.created_at)
  const title = notificationTitle(notification, language)
  const body = notificationBody(notification, language)
  const from = sender ? fullNameOf(sender) : ''
  const open = () => {
    if (!is_read) notifications.markRead(item.notification_id)
    openNotificationCentreItem(item)
  }
  const isLarge = useIsTextLarge()
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={open}
      label={[is_read ? '' : t('Unread'), title, body, kind, from, time].filter(Boolean).join(', ')}
    >
      <View style={columns.medium}>
        <IconTile icon={look?.icon ?? icon} color={color} />
        <View style={{flex: 1, gap: space.tiny}}>
          <View
            style={{
              flexDirection: 'row',
              flexWrap: isLarge ? 'wrap' : 'nowrap',
              alignItems: 'center',
              justifyContent: 'space-between',
              columnGap: space.small,
            }}
          >
            <View style={{flexShrink: 1}}>
              <StatusChip isDense label={kind} color={color} />
            </View>
            <Text variant="caption" tone="muted">
              {time}
            </Text>
          </View>
          <View style={beside.small}>
            <View style={{flex: 1}}>
              <Text weight={is_read ? 'regular' : 'bold'}>{title}</Text>
            </View>
            {is_read ? null : <Dot color={colors.brand} />}
          </View>
          {body ? (
            <Text variant="label" weight="regular" tone="muted" numberOfLines={2}>
              {body}
            </Text>
          ) : null}
          {from ? (
            <Text variant="caption" tone="muted" numberOfLines={1}>
              {from}
            </Text>
          ) : null}
        </View>
      </View>
    </SurfaceCard>
  )
}

/** A notification without a page of its own has been read with that. */
function openNotificationCentreItem({notification}: SchoolNotificationItem): void {
  const subject = {
    category: notification.category,
    studentUserId: notification.target_student_user_id,
    entityType: notification.entity_type,
    entityId: notification.entity_id,
  }
  const target = notificationTargetFor(subject, service(SessionCubit).state)
  if (!target || target.location === notificationCentre.location) return
  void service(Router).follow(target.location, target.extra)
}
