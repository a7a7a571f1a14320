import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {ReorderableList} from '#/components/ReorderableList'
import {ReorderHint} from '#/components/ReorderHint'
import {Screen} from '#/components/Screen'
import {SummaryBanner} from '#/components/SummaryBanner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useDrawnCount} from '#/components/useDrawnCount'
import {SectionTile} from '#/features/academic/SectionTile'
import {doorIcon} from '#/icons/doorIcon'
import {infoIcon} from '#/icons/infoIcon'
import {plusIcon} from '#/icons/plusIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {type GradeGroup, groupSectionsByGrade} from '#/school/academic/groupSectionsByGrade'
import {openSectionForm} from '#/school/academic/openSectionForm'
import type {SectionOption} from '#/school/academic/records'
import {hasPermission} from '#/session/permissions'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** About how much room a grade's heading and a section's tile take, with the gap below them. */
const headingHeight = 32
const tileHeight = 107

/** This year's sections under their grades. */
export function SectionsScreen() {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const structure = useHolder(AcademicStructureBloc)
  const {grades, sections} = useHolderState(structure)
  const sectionsEach = sections.length / Math.max(1, grades.length)
  useFeedback(structure)
  useLoadOfYear(yearId => structure.loadSections(yearId))
  useLoad(() => structure.loadGrades())
  useLoad(() => structure.loadAcademicYears())
  return (
    <Screen
      title={t('Grades & Sections')}
      action={
        hasPermission(session, 'SECTION_CREATE') && (
          <Button icon={plusIcon} label={t('Add Section')} onPress={() => openSectionForm(page)} />
        )
      }
    >
      <HolderList
        holder={structure}
        part="grades"
        alongside={['sections']}
        extras={['years']}
        select={grades => groupSectionsByGrade(sections, grades)}
        header={
          <>
            <SummaryBanner icon={doorIcon} count={sections.length} label={t('Sections')} />
            {hasPermission(session, 'SECTION_UPDATE') ? <ReorderHint /> : null}
          </>
        }
        gap={space.larger}
        rowHeight={Math.max(72, headingHeight + sectionsEach * tileHeight)}
        empty={{message: t('No sections'), detail: t('Add Section'), icon: doorIcon}}
        row={group => <Group group={group} />}
      />
    </Screen>
  )
}

function Group({group: {name, sections}}: {group: GradeGroup<SectionOption>}) {
  const {t} = useTexts()
  const structure = useHolder(AcademicStructureBloc)
  const mayUpdate = hasPermission(useSession(), 'SECTION_UPDATE')
  const drawn = useDrawnCount(sections.length, 10)
  return (
    <View style={{gap: space.small, paddingBottom: (sections.length - drawn) * tileHeight}}>
      <View style={beside.small}>
        <Text role="heading" variant="subtitle" weight="bold" grow>
          {name || t('Section')}
        </Text>
        <Text variant="label" tone="muted">
          {t('{count} sections', {count: sections.length})}
        </Text>
      </View>
      {sections.length > 0 ? (
        <ReorderableList
          items={sections.slice(0, drawn)}
          row={(section, handle) => <SectionTile section={section} handle={handle} />}
          onMove={mayUpdate && ((from, to) => structure.reorderSections(sections, from, to))}
        />
      ) : (
        <NoSections />
      )}
    </View>
  )
}

function NoSections() {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <SurfaceCard level={1} style={beside.small}>
      <Icon icon={infoIcon} size={20} color={colors.asText(colors.mutedText)} />
      <Text tone="muted">{t('No sections')}</Text>
    </SurfaceCard>
  )
}
