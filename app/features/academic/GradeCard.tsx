import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {Fold, FoldCaret} from '#/components/Fold'
import {Pressable} from '#/components/Pressable'
import {ReorderableList} from '#/components/ReorderableList'
import {RowName} from '#/components/rowName'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {SectionCard} from '#/features/academic/SectionCard'
import {showGradeDeleteDialog} from '#/features/academic/showGradeDeleteDialog'
import {plusIcon} from '#/icons/plusIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {openGradeForm} from '#/school/academic/openGradeForm'
import {openSectionForm} from '#/school/academic/openSectionForm'
import type {GradeOption, SectionOption} from '#/school/academic/records'
import {hasOwnerAccess, hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside} from '#/shell/theme/layouts'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface GradeCardProps {
  grade: GradeOption
  sections: readonly SectionOption[]
  /** The handle by which the card is dragged. */
  handle: ReactNode
}

/** A grade that opens into its sections. */
export function GradeCard({grade, sections, handle}: GradeCardProps) {
  const {t} = useTexts()
  const {schoolManagementEnabled, currentAcademicYearId: yearId} = useSession()
  // The same number as on the home.
  const ofThisYear = sections.filter(section => !yearId || section.academic_year_id === yearId)
  const others = sections.filter(section => !ofThisYear.includes(section))
  const isLarge = useIsTextLarge()
  const [isOpen, setIsOpen] = useState(false)
  const fee = schoolManagementEnabled ? grade.default_payment_amount : null
  return (
    <SurfaceCard padding={space.small}>
      <View style={beside.tiny}>
        {handle}
        <Pressable
          aria-expanded={isOpen}
          onPress={() => setIsOpen(!isOpen)}
          style={[beside.medium, {flex: 1, minHeight: 56}]}
        >
          {/* Its place among the others says the same. */}
          {isLarge ? null : <Place order={grade.order} />}
          <View style={{flex: 1}}>
            <Text weight="medium">{grade.name}</Text>
            <Text variant="caption" tone="muted">
              {t('{count} sections', {count: ofThisYear.length})}
            </Text>
            {fee === null ? null : <Text variant="caption" tone="muted">{`${t('Fees')}: ${fee}`}</Text>}
          </View>
          <FoldCaret isOpen={isOpen} />
        </Pressable>
        <GradeMenu grade={grade} />
      </View>
      <Fold isOpen={isOpen}>
        <Sections grade={grade} sections={ofThisYear} />
        {others.length > 0 ? <OtherYears sections={others} /> : null}
      </Fold>
    </SurfaceCard>
  )
}

function Place({order}: {order: number}) {
  const colors = useColors()
  return (
    <View
      style={{
        width: 44,
        height: 44,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.brand, tinted),
      }}
    >
      <Text weight="bold" tone="accent">
        {order}
      </Text>
    </View>
  )
}

function GradeMenu({grade}: {grade: GradeOption}) {
  const page = usePage()
  const session = useSession()
  const structure = useHolder(AcademicStructureBloc)
  const edit = () => openGradeForm(page, grade)
  const remove = async () => {
    if (await showGradeDeleteDialog(page, grade)) structure.deleteGrade(grade.id)
  }
  const mayDelete = hasPermission(session, 'GRADE_DELETE') && hasOwnerAccess(session)
  return (
    <EditDeleteMenu onEdit={hasPermission(session, 'GRADE_UPDATE') && edit} onDelete={mayDelete && remove} />
  )
}

function Sections({grade, sections}: Omit<GradeCardProps, 'handle'>) {
  const {t} = useTexts()
  const page = usePage()
  const structure = useHolder(AcademicStructureBloc)
  const session = useSession()
  const mayAdd = hasPermission(session, 'SECTION_CREATE')
  return (
    <View style={{gap: space.small, padding: space.small}}>
      <Text variant="label" tone="muted">
        {t(sections.length > 0 ? 'Sections' : 'No sections')}
      </Text>
      <ReorderableList
        items={sections}
        row={(section, handle) => <SectionCard section={section} handle={handle} />}
        onMove={
          hasPermission(session, 'SECTION_UPDATE') &&
          ((from, to) => structure.reorderSections(sections, from, to))
        }
      />
      {mayAdd ? (
        <Button
          isWide
          look="tinted"
          icon={plusIcon}
          label={t('Add Section')}
          onPress={() => openSectionForm(page, {grade})}
        />
      ) : null}
    </View>
  )
}

/** Each year has sections of the same names, so those of other years are folded away. The latest year comes first. */
function OtherYears({sections}: {sections: readonly SectionOption[]}) {
  const {t} = useTexts()
  const {years} = useHolderState(useHolder(AcademicStructureBloc))
  const [isOpen, setIsOpen] = useState(false)
  const latestFirst = [...years].sort((one, other) => (one.start_date < other.start_date ? 1 : -1))
  const rows = latestFirst.flatMap(year =>
    sections.filter(section => section.academic_year_id === year.id).map(section => ({section, year})),
  )
  return (
    <View style={{paddingHorizontal: space.small}}>
      <Pressable
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={[beside.small, {minHeight: 44}]}
      >
        <Text variant="label" tone="muted" grow>
          {t('Other years')}
        </Text>
        <FoldCaret isOpen={isOpen} />
      </Pressable>
      <Fold isOpen={isOpen}>
        <View style={{gap: space.small, paddingBottom: space.small}}>
          {rows.map(({section, year}) => (
            <RowName key={section.id} name={`${section.name}, ${year.name}`}>
              <SectionCard section={section} otherYear={year.name} />
            </RowName>
          ))}
        </View>
      </Fold>
    </View>
  )
}
