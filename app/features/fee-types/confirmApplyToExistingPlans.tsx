import {Button} from '#/components/Button'
import {DialogBody} from '#/components/floating/DialogBody'
import {openDialog} from '#/components/floating/openSheet'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Text} from '#/components/Text'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

type TemplateApplyCounts = Awaited<ReturnType<TuitionRepository['getTemplateImpact']>>

/** Whether a fee type's new amount also counts for existing plans; undefined when it shall not be saved yet. */
export async function confirmApplyToExistingPlans(
  page: PageScope,
  templateId: string,
  isLeft: () => boolean,
): Promise<boolean | undefined> {
  // The question can do without the number of plans.
  const impact = await service(TuitionRepository)
    .getTemplateImpact(templateId)
    .catch(() => undefined)
  // On another page nobody would know which fee is asked about.
  if (isLeft()) {
    showAppSnackbar(translate('tuition.leftUnsaved'), 'warning')
    return undefined
  }
  return openDialog<boolean>(page, close => <ApplyDialog impact={impact} onAnswer={close} />)
}

function ApplyDialog({
  impact,
  onAnswer,
}: {
  impact: TemplateApplyCounts | undefined
  onAnswer: (applies: boolean) => void
}) {
  const {t} = useTexts()
  const counts = {
    linked: impact?.plans_linked ?? '—',
    to_update: impact?.plans_to_update ?? '—',
    skipped: impact?.plans_customized_skipped ?? '—',
    without: impact?.students_without_plan ?? '—',
  }
  return (
    <DialogBody
      buttons={
        <>
          <Button look="plain" label={t('New plans only')} onPress={() => onAnswer(false)} />
          <Button label={t('Apply to existing plans')} onPress={() => onAnswer(true)} />
        </>
      }
    >
      <Text role="heading" variant="title">
        {t('Apply the change to existing plans?')}
      </Text>
      <Text tone="muted">
        {t(
          'Linked plans: {linked}\nPlans to be updated: {to_update}\nCustomized plans to be skipped: {skipped}\nStudents without a plan: {without}',
          counts,
        )}
      </Text>
    </DialogBody>
  )
}
