import {View} from 'react-native'
import {Button} from '#/components/Button'
import {ErrorNotice} from '#/components/ErrorNotice'
import {SelectionField} from '#/components/SelectionField'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {Text} from '#/components/Text'
import type {SubjectDraft} from '#/features/subjects/subjectForm'
import {smileyIcon} from '#/icons/smileyIcon'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The scale of a subject that is marked in words: the chosen one, else the school's usual one. */
export function useScale({grading_method, scaleId}: SubjectDraft): string | undefined {
  const subjects = useHolder(SubjectsBloc)
  const {scales} = useHolderState(subjects)
  useLoad(() => subjects.loadScales())
  if (scaleId || grading_method !== 'DESCRIPTIVE') return scaleId
  return (scales.find(({is_default}) => is_default) ?? scales[0])?.id
}

interface ScaleFieldProps {
  value: string | undefined
  onChange: (scaleId: string) => void
}

export function ScaleField({value, onChange}: ScaleFieldProps) {
  const {t} = useTexts()
  const page = usePage()
  const subjects = useHolder(SubjectsBloc)
  const {scales} = useHolderState(subjects)
  const {status, error, reload} = useLoads(subjects, 'scales')
  const mayManage = isGeneralSupervisorSession(useSession())
  const pick = async () => {
    const sheet = {title: t('Descriptive Scales'), icon: smileyIcon, options: scales}
    const picked = await showIconChoiceSheet(page, {...sheet, ...(value && {chosenId: value})})
    if (picked) onChange(picked.id)
  }
  const manage = async () => {
    await service(Router).push('/supervisor/descriptive-scales')
    await reload()
  }
  const field = () => {
    if (status === 'failure') return <ErrorNotice error={error} onRetry={() => void reload()} />
    if (status === 'success' && scales.length === 0) {
      return <Text tone="muted">{t('No descriptive scale templates')}</Text>
    }
    return (
      <SelectionField
        label={t('Scale Name')}
        icon={smileyIcon}
        value={scales.find(({id}) => id === value)?.name}
        isLoading={status === 'loading'}
        onPress={pick}
      />
    )
  }
  return (
    <View style={{gap: space.tiny, alignItems: 'stretch'}}>
      {field()}
      {mayManage ? <Button look="plain" isFlush label={t('Manage scales')} onPress={manage} /> : null}
    </View>
  )
}
