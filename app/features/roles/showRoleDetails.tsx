import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon} from '#/components/Icon'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {
  groupPermissionsByCategory,
  type PermissionGroup,
  permissionCategoryIcon,
  permissionCategoryLabel,
  permissionColor,
  permissionLabel,
} from '#/features/roles/permissionCatalogue'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {type RoleInfo, roleName} from '#/school/roles/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** Shows a role's permissions. */
export const showRoleDetails = (page: PageScope, role: RoleInfo): Promise<unknown> =>
  openSheet(page, () => <RoleDetailsSheet role={role} />)

function RoleDetailsSheet({role}: {role: RoleInfo}) {
  const texts = useTexts()
  const groups = groupPermissionsByCategory(role.permissions)
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <Text role="heading" variant="title">
        {`${roleName(role, texts)} — ${texts.t('Permissions')}`}
      </Text>
      <SheetScroll tabIndex={0} contentContainerStyle={stacked.large}>
        {groups.length === 0 ? (
          <EmptyListView icon={prohibitIcon} message={texts.t('No permissions')} />
        ) : (
          groups.map(group => <PermissionGroupCard key={group.category} group={group} />)
        )}
      </SheetScroll>
    </View>
  )
}

function PermissionGroupCard({group: {category, keys}}: {group: PermissionGroup}) {
  const texts = useTexts()
  const colors = useColors()
  return (
    <View style={stacked.tight}>
      <View style={beside.small}>
        <Icon icon={permissionCategoryIcon(category)} size={18} color={colors.asText(colors.brand)} />
        <Text role="heading" weight="bold" tone="accent">
          {permissionCategoryLabel(category, texts)}
        </Text>
      </View>
      <View style={wrapped.small}>
        {keys.map(key => (
          <StatusChip
            key={key}
            isDense
            label={permissionLabel(key, texts)}
            color={permissionColor(key, colors)}
          />
        ))}
      </View>
    </View>
  )
}
