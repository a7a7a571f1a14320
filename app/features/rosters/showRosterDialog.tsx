import {useState} from 'react'
import type {StudentRosterScope} from '#/api/types.generated'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import type {RosterSummary} from '#/features/rosters/records'
import {StudentRostersCubit} from '#/features/rosters/StudentRostersCubit'
import {useRosterLabel} from '#/features/rosters/useRosterLabel'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import type {GradeChoice, SectionChoice} from '#/school/academic/records'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, usePage} from '#/state/useHolder'

/** Adds a roster, or renames the given one; answers with the roster as it is then. */
export const showRosterDialog = (page: PageScope, roster?: RosterSummary) =>
  openSheet<RosterSummary>(page, close => <RosterFormSheet roster={roster} onClose={close} />)

interface RosterFormSheetProps {
  roster: RosterSummary | undefined
  onClose: (roster?: RosterSummary) => void
}

function RosterFormSheet({roster, onClose}: RosterFormSheetProps) {
  const {t} = useTexts()
  const labelOf = useRosterLabel()
  const page = usePage()
  const rosters = useHolder(StudentRostersCubit)
  const [name, setName] = useState(roster?.name ?? '')
  const [scope, setScope] = useState<StudentRosterScope>('ALL')
  const [grade, setGrade] = useState<GradeChoice>()
  const [section, setSection] = useState<SectionChoice>()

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
    onClose(await rosters.createRoster({name: trimmed, scope, grade_id, section_id}))
  }

  return (
    <FormSheet
      title={t(roster ? 'rosters.renameTitle' : 'rosters.create')}
      saveLabel={t(roster ? 'Save' : 'rosters.create')}
      flight={['roster-save', roster?.id]}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        isRequired
        label={t('rosters.name')}
        hint={t('rosters.nameHint')}
        icon={listChecksIcon}
        value={name}
        onChange={setName}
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
            onChange={setScope}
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
              kept={[grade, setGrade]}
              hint={t('Select grade')}
              onPress={async () => setGrade((await showGradePickerSheet(page)) ?? grade)}
            />
          ) : null}
          {scope === 'SECTION' ? (
            <SelectionField
              icon={doorIcon}
              value={section && [section.grade?.name, section.name].filter(Boolean).join(' - ')}
              hint={t('Select section')}
              kept={[section, setSection]}
              onPress={async () => setSection((await showSectionPickerSheet(page)) ?? section)}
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
