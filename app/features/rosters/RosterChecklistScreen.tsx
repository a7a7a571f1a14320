import {View} from 'react-native'
import {Button} from '#/components/Button'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {PageHead} from '#/components/PageHead'
import {Pressable} from '#/components/Pressable'
import {Screen} from '#/components/Screen'
import {Spinner} from '#/components/Spinner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useCardLook} from '#/components/useCardLook'
import {useRetryOnNetwork} from '#/components/useRetryOnNetwork'
import {isTicked, RosterChecklistCubit} from '#/features/rosters/RosterChecklistCubit'
import type {RosterChecklistRow} from '#/features/rosters/records'
import {useRosterLabel} from '#/features/rosters/useRosterLabel'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {checkSquareIcon} from '#/icons/checkSquareIcon'
import {clockIcon} from '#/icons/clockIcon'
import {squareIcon} from '#/icons/squareIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {UserAvatar} from '#/school/files/UserAvatar'
import {classNameOf} from '#/school/students/records'
import {studentNameOf} from '#/session/studentNameOf'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** One roster's students; each tap ticks one off, and is saved by itself. */
export function RosterChecklistScreen({extra}: ScreenProps<string>) {
  const {t} = useTexts()
  const labelOf = useRosterLabel()
  const checklist = useHolder(RosterChecklistCubit)
  const {roster} = useHolderState(checklist, state => state.checklist)
  const structure = useHolder(AcademicStructureBloc)
  const isOfSeveralClasses = !!roster && roster.scope !== 'SECTION'
  useLoad(() => checklist.loadChecklist(extra))
  useRetryOnNetwork(() => void checklist.save())
  useLoad(() => isOfSeveralClasses && structure.loadSections(), [isOfSeveralClasses])
  return (
    <Screen
      title={roster?.name ?? t('rosters.title')}
      tabTitle={t('rosters.title')}
      subtitle={roster && labelOf(roster)}
      actions={<SaveButton />}
    >
      {roster ? <Counter /> : null}
      <HolderList
        holder={checklist}
        part="checklist"
        rowHeight={60}
        keyOf={row => row.student_user_id}
        nameOf={studentNameOf}
        empty={{
          icon: usersThreeIcon,
          message: t('rosters.checklistEmpty'),
          detail: t('rosters.membershipNote'),
        }}
        row={row => <StudentRow row={row} />}
      />
    </Screen>
  )
}

function SaveButton() {
  const {t} = useTexts()
  const checklist = useHolder(RosterChecklistCubit)
  const isDisabled = useHolderState(checklist, state => state.saving || state.unsaved.size === 0)
  return (
    <Button look="plain" label={t('rosters.save')} isDisabled={isDisabled} onPress={() => checklist.save()} />
  )
}

/** Stays in sight while the students are scrolled. */
function Counter() {
  const {t} = useTexts()
  const state = useHolderState(useHolder(RosterChecklistCubit))
  const {items} = state.checklist
  const checked = items.filter(row => isTicked(state, row)).length
  return (
    <PageHead>
      <SurfaceCard padding={space.medium}>
        <View style={beside.medium}>
          <View style={{flex: 1}}>
            <Text variant="title">{t('rosters.checklistCounter', {checked, total: items.length})}</Text>
            <Text variant="caption" tone="muted">
              {t('rosters.checkedLabel')}
            </Text>
          </View>
          <SavingState />
        </View>
      </SurfaceCard>
    </PageHead>
  )
}

function SavingState() {
  const {t} = useTexts()
  const colors = useColors()
  const {saving, unsaved, hasSaved} = useHolderState(useHolder(RosterChecklistCubit))
  const [text, mark] = saving
    ? [t('rosters.saving'), <Spinner key="saving" size={18} />]
    : unsaved.size > 0
      ? [t('rosters.unsaved'), <Icon key="unsaved" icon={clockIcon} color={colors.asText(colors.warning)} />]
      : [
          t('rosters.saved'),
          <Icon key="saved" icon={checkCircleIcon} color={colors.asText(colors.success)} />,
        ]
  if (!saving && unsaved.size === 0 && !hasSaved) return null
  return (
    <View role="status" style={beside.tight}>
      {mark}
      <Text variant="caption">{text}</Text>
    </View>
  )
}

function StudentRow({row}: {row: RosterChecklistRow}) {
  const colors = useColors()
  // The roster's section: several students may have one name.
  const section = useHolderState(useHolder(AcademicStructureBloc), ({sections}) =>
    sections.find(({id}) => id === row.section_id),
  )
  const checklist = useHolder(RosterChecklistCubit)
  const isChecked = useHolderState(checklist, state => isTicked(state, row))
  const name = studentNameOf(row)
  const facts = [
    section && classNameOf({grade: section.grade, section}),
    row.student?.student_profile?.student_number,
  ].filter(Boolean)
  return (
    <Pressable
      role="checkbox"
      aria-checked={isChecked}
      label={[name, ...facts].join(', ')}
      onPress={() => checklist.toggle(row)}
      style={[
        useCardLook(),
        beside.medium,
        {minHeight: 60, paddingHorizontal: space.medium, borderRadius: corners.large},
      ]}
    >
      <Icon
        icon={isChecked ? checkSquareIcon : squareIcon}
        look={isChecked ? 'fill' : 'line'}
        color={colors.asText(isChecked ? colors.brand : colors.mutedText)}
      />
      <UserAvatar fileId={row.student?.avatar_file_id} name={name} radius={20} />
      <View style={{flex: 1}}>
        <Text weight={isChecked ? 'medium' : 'regular'} numberOfLines={1}>
          {name}
        </Text>
        {facts.length > 0 ? (
          <Text variant="caption" tone="muted" numberOfLines={1}>
            {facts.join(' · ')}
          </Text>
        ) : null}
      </View>
    </Pressable>
  )
}
