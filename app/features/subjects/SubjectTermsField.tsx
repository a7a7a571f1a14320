import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {openDialog} from '#/components/floating/openSheet'
import {subjectTermsLabel, termKindLabel} from '#/components/format/termLabels'
import {SelectionField} from '#/components/SelectionField'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {type SubjectTerms, termsFrom, wholeYear} from '#/features/subjects/subjectForm'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {infoIcon} from '#/icons/infoIcon'
import {NoTermsView} from '#/school/academic/NoTermsView'
import type {TermInfo} from '#/school/academic/records'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, usePage} from '#/state/useHolder'

interface SubjectTermsFieldProps {
  value: SubjectTerms
  onChange: (terms: SubjectTerms) => void
  /** Why the server refuses these terms. */
  error: string | undefined
}

const ofWholeYear = 'whole year'
const ofSeveral = 'several'

/** The terms in which a subject is taught: all, one, or where there are more than two also some of them. */
export function SubjectTermsField({value, onChange, error}: SubjectTermsFieldProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const colors = useColors()
  const {terms, loads} = useTermsOfYear()

  const chosen = terms.filter(({id}) => value.ids.includes(id))
  const label = subjectTermsLabel({is_whole_year: value.isWholeYear, terms: chosen}, texts)
  const options = [
    {id: ofWholeYear, name: t('subjectTerms.wholeYear')},
    ...terms.map(({id, semester}) => ({id, name: termKindLabel(semester, texts)})),
    ...(terms.length > 2 ? [{id: ofSeveral, name: t('subjectTerms.specific')}] : []),
  ]
  const pick = async () => {
    const picked = await showIconChoiceSheet(page, {
      title: t('Select term'),
      icon: calendarDotsIcon,
      options,
      chosenId: value.isWholeYear ? ofWholeYear : value.ids.length > 1 ? ofSeveral : (value.ids[0] ?? ''),
    })
    if (!picked) return
    if (picked.id === ofWholeYear) return onChange(wholeYear)
    // Also where it is the year's only term so far.
    if (picked.id !== ofSeveral) return onChange({isWholeYear: false, ids: [picked.id]})
    const ids = await showTermsDialog(page, terms, value.ids)
    if (ids) onChange(termsFrom(ids, terms))
  }

  if (loads.status === 'success' && terms.length === 0) {
    return <NoTermsView />
  }
  return (
    <View style={stacked.small}>
      <SelectionField
        label={t('Semester')}
        isRequired
        icon={calendarDotsIcon}
        hint={t('Select term')}
        value={label}
        error={error}
        isLoading={loads.status === 'loading'}
        onPress={loads.status === 'failure' ? () => void loads.reload() : pick}
      />
      {value.isWholeYear ? (
        <TintedNoticeRow icon={infoIcon} color={colors.brand} text={t('subjectTerms.wholeYearHint')} />
      ) : null}
    </View>
  )
}

const showTermsDialog = (page: PageScope, terms: readonly TermInfo[], chosen: readonly string[]) =>
  openDialog<readonly string[]>(page, close => <TermsDialog terms={terms} chosen={chosen} onClose={close} />)

interface TermsDialogProps {
  terms: readonly TermInfo[]
  chosen: readonly string[]
  onClose: (ids?: readonly string[]) => void
}

function TermsDialog({terms, chosen, onClose}: TermsDialogProps) {
  const texts = useTexts()
  const {t} = texts
  const [ids, setIds] = useState(chosen)
  return (
    <View style={stacked.medium}>
      <Text role="heading" variant="title">
        {t('subjectTerms.pickTitle')}
      </Text>
      {terms.map(({id, semester}) => (
        <CheckRow
          key={id}
          title={termKindLabel(semester, texts)}
          value={ids.includes(id)}
          onChange={isTicked => setIds(isTicked ? [...ids, id] : ids.filter(other => other !== id))}
        />
      ))}
      {ids.length === 0 ? <Text tone="error">{t('subjectTerms.pickAtLeastOne')}</Text> : null}
      <View style={[columns.small, {justifyContent: 'flex-end'}]}>
        <Button look="plain" label={t('Cancel')} onPress={() => onClose()} />
        <Button
          look="plain"
          label={t('Confirm')}
          isDisabled={ids.length === 0}
          onPress={() => onClose(ids)}
        />
      </View>
    </View>
  )
}
