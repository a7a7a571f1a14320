import type {ReactNode} from 'react'
import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {PickerSheet} from '#/components/PickerSheet'
import {Pressable} from '#/components/Pressable'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {Occupancy} from '#/features/academic/Occupancy'
import {useDeleteSection} from '#/features/academic/useDeleteSection'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {doorIcon} from '#/icons/doorIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {trashIcon} from '#/icons/trashIcon'
import {usersIcon} from '#/icons/usersIcon'
import {openSectionForm} from '#/school/academic/openSectionForm'
import {openStudentsOf} from '#/school/academic/openStudentsOf'
import type {SectionOption} from '#/school/academic/records'
import {sectionLabel} from '#/school/academic/sectionLabel'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** A section in the list of all; a tap opens a menu with its actions. */
export function SectionTile({section, handle}: {section: SectionOption; handle: ReactNode}) {
  const colors = useColors()
  const openActions = useSectionActions(section)
  return (
    <SurfaceCard padding={space.small} style={{flexDirection: 'row', alignItems: 'center'}}>
      {handle}
      <Pressable
        disabled={!openActions}
        onPress={openActions}
        style={{flex: 1, gap: space.small, paddingVertical: space.tiny, paddingEnd: space.small}}
      >
        <View style={beside.medium}>
          <IconTile icon={doorIcon} size={40} />
          <View style={{flex: 1}}>
            <Text weight="medium">{section.name}</Text>
            <Text variant="caption" tone="muted">
              {section.grade.name}
            </Text>
          </View>
          {openActions ? (
            <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
          ) : null}
        </View>
        <Occupancy section={section} isWide />
      </Pressable>
    </SurfaceCard>
  )
}

/** Undefined for users who may not change the section. */
function useSectionActions(section: SectionOption): (() => Promise<void>) | undefined {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const remove = useDeleteSection(section)
  const actions = [
    ...(hasPermission(session, 'SECTION_UPDATE')
      ? [
          {
            icon: pencilSimpleIcon,
            label: t('Edit Section'),
            detail: t('Capacity'),
            run: () => void openSectionForm(page, {section}),
          },
        ]
      : []),
    ...(hasPermission(session, 'STUDENT_VIEW')
      ? [
          {
            icon: usersIcon,
            color: colors.amber,
            label: t('View Students'),
            detail: t('{count} students', {count: section.student_count}),
            run: () => openStudentsOf(section),
          },
        ]
      : []),
    ...(remove
      ? [{icon: trashIcon, color: colors.error, label: t('Delete'), detail: section.name, run: remove}]
      : []),
  ]
  if (actions.length === 0) return undefined
  return async () => {
    const run = await openSheet<() => void>(page, close => (
      <PickerSheet
        title={sectionLabel(section)}
        icon={doorIcon}
        options={actions.map(({run, ...action}) => ({
          ...action,
          key: action.label,
          onPick: () => close(run),
        }))}
      />
    ))
    run?.()
  }
}
