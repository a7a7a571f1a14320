import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {openRosterForm} from '#/features/rosters/openRosterForm'
import type {RosterSummary} from '#/features/rosters/records'
import {StudentRostersCubit} from '#/features/rosters/StudentRostersCubit'
import {useRosterLabel} from '#/features/rosters/useRosterLabel'
import {buildingsIcon} from '#/icons/buildingsIcon'
import {checkIcon} from '#/icons/checkIcon'
import {clockIcon} from '#/icons/clockIcon'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {plusIcon} from '#/icons/plusIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

const openChecklist = ({id}: RosterSummary) => service(Router).push('/supervisor/rosters/checklist', id)

/** Checklists of students: who has handed in a form, who has got the books. */
export function RostersScreen() {
  const {t} = useTexts()
  const page = usePage()
  const rosters = useHolder(StudentRostersCubit)
  useFeedback(rosters)
  useLoad(() => rosters.loadRosters())
  const create = async () => {
    const roster = await openRosterForm(page)
    if (roster) openChecklist(roster)
  }
  return (
    <Screen
      title={t('rosters.title')}
      action={<Button icon={plusIcon} label={t('rosters.create')} onPress={create} />}
    >
      <HolderList
        holder={rosters}
        part="rosters"
        rowHeight={80}
        gap={space.medium}
        header={
          <View style={{paddingBottom: space.medium}}>
            <Text variant="caption" tone="muted">
              {t('rosters.addHint')}
            </Text>
          </View>
        }
        empty={{icon: listChecksIcon, message: t('rosters.empty'), detail: t('rosters.addHint')}}
        row={roster => <RosterCard roster={roster} />}
      />
    </Screen>
  )
}

const iconOf = ({scope}: RosterSummary) =>
  scope === 'GRADE' ? graduationCapIcon : scope === 'SECTION' ? doorIcon : buildingsIcon

function RosterCard({roster}: {roster: RosterSummary}) {
  const {t} = useTexts()
  const labelOf = useRosterLabel()
  const colors = useColors()
  const page = usePage()
  const rosters = useHolder(StudentRostersCubit)
  const hasUnsent = useHolderState(rosters, ({unsentIds}) => unsentIds.includes(roster.id))
  const rename = async () => {
    const renamed = await openRosterForm(page, roster)
    if (renamed && renamed.name !== roster.name) showAppSnackbar(t('rosters.saved'), 'success')
  }
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: roster.name,
      message: t('rosters.deleteConfirm'),
      confirmLabel: t('Delete'),
    })
    if (isSure) await saveOnce('roster-delete', roster.id, () => rosters.deleteRoster(roster.id))
  }
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => openChecklist(roster)}
      trailing={<EditDeleteMenu editLabel={t('Rename')} onEdit={rename} onDelete={remove} />}
    >
      <View style={beside.medium}>
        <IconTile icon={iconOf(roster)} />
        <View style={{flex: 1, alignItems: 'flex-start', gap: space.tiny}}>
          <Text weight="medium" numberOfLines={2}>
            {roster.name}
          </Text>
          <Text variant="caption" tone="muted">
            {labelOf(roster)}
          </Text>
          <View style={wrapped.tiny}>
            <StatusChip
              isDense
              icon={checkIcon}
              label={t('rosters.checkedCount', {count: roster.checked_count})}
              color={roster.checked_count > 0 ? colors.success : colors.mutedText}
            />
            {hasUnsent ? (
              <StatusChip isDense icon={clockIcon} label={t('rosters.unsaved')} color={colors.warning} />
            ) : null}
          </View>
        </View>
      </View>
    </SurfaceCard>
  )
}
