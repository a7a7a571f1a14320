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
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {openSectionForm} from '#/school/academic/openSectionForm'
import {openStudentsOf} from '#/school/academic/openStudentsOf'
import type {SectionOption} from '#/school/academic/records'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** A section within its grade's card. */
export function SectionCard({section, handle}: {section: SectionOption; handle: ReactNode}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const {years} = useHolderState(useHolder(AcademicStructureBloc))
  const year = years.find(({id}) => id === section.academic_year_id)
  const remove = useDeleteSection(section)
  const canUpdate = hasPermission(useSession(), 'SECTION_UPDATE')
  const edit = () => openSectionForm(page, {section, grade: section.grade})
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 8,
        paddingVertical: 8,
        paddingHorizontal: 4,
        borderRadius: 12,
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
              <IconButton
                icon={usersIcon}
                label={t('View Students')}
                onPress={() => openStudentsOf(section)}
              />
              <EditDeleteMenu onEdit={canUpdate && edit} onDelete={remove} />
            </View>
          </>
        }
      >
        <Text weight="medium">{section.name}</Text>
        {year && !year.is_current ? (
          <Text variant="caption" tone="muted">
            {year.name}
          </Text>
        ) : null}
      </RowText>
    </View>
  )
}
