import type {ReactNode} from 'react'
import {View} from 'react-native'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {IconButton} from '#/components/IconButton'
import {IconTile} from '#/components/IconTile'
import {RowText} from '#/components/RowText'
import {Text} from '#/components/Text'
import {Occupancy} from '#/features/academic/Occupancy'
import {useDeleteSection} from '#/features/academic/useDeleteSection'
import {doorIcon} from '#/icons/doorIcon'
import {usersIcon} from '#/icons/usersIcon'
import {openSectionForm} from '#/school/academic/openSectionForm'
import {openStudentsOf} from '#/school/academic/openStudentsOf'
import type {SectionOption} from '#/school/academic/records'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface SectionCardProps {
  section: SectionOption
  handle?: ReactNode
  /** The section's year, unless that is the present one: then it has no students now, and can get none. */
  otherYear?: string
}

/** A section within its grade's card. */
export function SectionCard({section, handle, otherYear}: SectionCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const remove = useDeleteSection(section)
  const session = useSession()
  const canUpdate = hasPermission(session, 'SECTION_UPDATE')
  const seesStudents = !otherYear && hasPermission(session, 'STUDENT_VIEW')
  const edit = () => openSectionForm(page, {section, grade: section.grade})
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.small,
        paddingVertical: space.small,
        paddingHorizontal: space.tiny,
        borderRadius: corners.medium,
        backgroundColor: colors.mutedSurface,
      }}
    >
      {handle}
      <IconTile icon={doorIcon} size={36} />
      <RowText
        end={
          <>
            <Occupancy section={section} />
            <View style={{flexDirection: 'row'}}>
              {seesStudents ? (
                <IconButton
                  icon={usersIcon}
                  label={t('View Students')}
                  onPress={() => openStudentsOf(section)}
                />
              ) : null}
              <EditDeleteMenu onEdit={canUpdate && edit} onDelete={remove} />
            </View>
          </>
        }
      >
        <Text weight="medium">{section.name}</Text>
        {otherYear ? (
          <Text variant="caption" tone="muted">
            {otherYear}
          </Text>
        ) : null}
      </RowText>
    </View>
  )
}
