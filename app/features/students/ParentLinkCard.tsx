import {View} from 'react-native'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {confirmUnlinking} from '#/features/students/confirmUnlinking'
import {openEditParentSheet} from '#/features/students/openEditParentSheet'
import {ParentLinkChips} from '#/features/students/ParentLinkChips'
import {linkBreakIcon} from '#/icons/linkBreakIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {type ParentLink, parentDisplayName, type StudentSummary} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, usePage} from '#/state/useHolder'

interface ParentLinkCardProps {
  link: ParentLink
  student: StudentSummary
  mayChange: boolean
}

/** One parent of a student. */
export function ParentLinkCard({link, student, mayChange}: ParentLinkCardProps) {
  const {t} = useTexts()
  const page = usePage()
  const students = useHolder(StudentsBloc)
  const name = parentDisplayName(link)
  const remove = async () => {
    if (await confirmUnlinking(page, name))
      await saveOnce('parent-link-remove', link.id, () => students.removeParentLink(link.id))
  }
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => service(Router).push('/supervisor/students/parents/detail', link)}
      trailing={
        <MoreOptionsButton
          items={[
            mayChange && {
              icon: pencilSimpleIcon,
              label: t('Edit'),
              onPress: () => openEditParentSheet(page, link, student),
            },
            mayChange && {
              icon: linkBreakIcon,
              label: t('parent.action.removeLink'),
              onPress: remove,
              isDestructive: true,
            },
          ]}
        />
      }
    >
      <View style={beside.medium}>
        <InitialsAvatar name={name} radius={24} />
        <View style={{flex: 1, gap: space.tight}}>
          <Text weight="medium">{name}</Text>
          <ParentLinkChips link={link} />
        </View>
      </View>
    </SurfaceCard>
  )
}
