import type {StudentRosterScope} from '#/api/types.generated'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import type {RosterSummary} from '#/features/rosters/records'
import {StudentRostersCubit} from '#/features/rosters/StudentRostersCubit'
import {useRosterLabel} from '#/features/rosters/useRosterLabel'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {NoYearView} from '#/school/academic/NoYearView'
import type {GradeChoice, SectionChoice} from '#/school/academic/records'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, usePage} from '#/state/useHolder'

/** Adds a roster, or renames the given one; answers with the roster as it is then. */
export const openRosterForm = (page: PageScope, roster?: RosterSummary) =>
  openSheet<RosterSummary>(page, close => <RosterFormSheet roster={roster} onClose={close} />)

interface RosterForm {
  readonly name: string
  readonly scope: StudentRosterScope
  readonly grade: GradeChoice | undefined
  readonly section: SectionChoice | undefined
}

interface RosterFormSheetProps {
  roster: RosterSummary | undefined
  onClose: (roster?: RosterSummary) => void
}

function RosterFormSheet({roster, onClose}: RosterFormSheetProps) {
  const {t} = useTexts()
  const labelOf = useRosterLabel()
  const lacksYear = useLacksYear()
  const page = usePage()
  const rosters = useHolder(StudentRostersCubit)
  const opened: RosterForm = {name: roster?.name ?? '', scope: 'ALL', grade: undefined, section: undefined}
  const form = useForm(['roster-save', roster?.id], opened, {
    isNew: !roster,
    ...useShownList(rosters, 'rosters'),
    describe: one => [one.name, labelOf(one)],
  })
  const {name, scope, grade, section} = form.fields

  const save = async () => {
    const trimmed = name.trim()
    if (!trimmed) return showFieldRequiredWarning(t('rosters.name'))
    if (roster)
      return onClose(trimmed === roster.name ? roster : await rosters.renameRoster(roster.id, trimmed))
    if (scope === 'GRADE' && !grade)
      return showFieldRequiredWarning(t('rosters.scope.grade'), t('Select grade'))
    if (scope === 'SECTION' && !section)
      return showFieldRequiredWarning(t('rosters.scope.section'), t('Select section'))
    const grade_id = scope === 'GRADE' ? grade?.id : undefined
    const section_id = scope === 'SECTION' ? section?.id : undefined
    onClose(await form.add(() => rosters.createRoster({name: trimmed, scope, grade_id, section_id})))
  }

  return (
    <FormSheet
      form={form}
      title={t(roster ? 'rosters.renameTitle' : 'rosters.create')}
      saveLabel={t(roster ? 'Save' : 'rosters.create')}
      isReady={!lacksYear || !!roster}
      onSave={save}
      onCancel={onClose}
    >
      {roster ? null : <NoYearView />}
      <TextField
        isRequired
        label={t('rosters.name')}
        hint={t('rosters.nameHint')}
        icon={listChecksIcon}
        value={name}
        onChange={name => form.change({name})}
        autoFocus
      />
      {roster ? (
        <Text tone="muted">{labelOf(roster)}</Text>
      ) : (
        <>
          <Text variant="label">{t('rosters.scopeLabel')}</Text>
          <SegmentedChoice
            label={t('rosters.scopeLabel')}
            value={scope}
            onChange={scope => form.change({scope})}
            options={[
              {value: 'ALL', label: t('rosters.scope.all')},
              {value: 'GRADE', label: t('rosters.scope.grade')},
              {value: 'SECTION', label: t('rosters.scope.section')},
            ]}
          />
          {scope === 'GRADE' ? (
            <SelectionField
              icon={graduationCapIcon}
              value={grade?.name}
              hint={t('Select grade')}
              onPress={async () => form.change({grade: (await showGradePickerSheet(page)) ?? grade})}
            />
          ) : null}
          {scope === 'SECTION' ? (
            <SelectionField
              icon={doorIcon}
              value={section && gradeSectionLabel(section)}
              hint={t('Select section')}
              onPress={async () => form.change({section: (await showSectionPickerSheet(page)) ?? section})}
            />
          ) : null}
        </>
      )}
      <Text variant="caption" tone="muted">
        {t('rosters.membershipNote')}
      </Text>
    </FormSheet>
  )
}
