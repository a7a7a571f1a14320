import {Button} from '#/components/Button'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {cardPeriodLabel, cardPeriodOf} from '#/features/report-cards/cardPeriod'
import {publishWithQuestion} from '#/features/report-cards/publishWithQuestion'
import {ReportCardsBloc} from '#/features/report-cards/ReportCardsBloc'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {useSession} from '#/session/useSession'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

interface PublishSectionButtonProps {
  section: {readonly id: string; readonly name: string}
  /** A term, or the whole year. */
  periodId: string | undefined
}

/** Publishes all report cards that a section has in a period. */
export function PublishSectionButton({section, periodId}: PublishSectionButtonProps) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const session = useSession()
  const cards = useHolder(ReportCardsBloc)
  const period = cardPeriodOf(periodId, session)

  const publish = async () => {
    if (!period) return
    const terms = service(AcademicCalendarCubit).termsForYear(session.currentAcademicYearId)
    const term = terms.find(({id}) => id === periodId)
    const isSure = await showConfirmDialog(page, {
      title: t('reportCard.bulkPublish'),
      message: t('reportCard.bulkPublishConfirm', {
        section: section.name,
        period: cardPeriodLabel({kind: period.kind, term}, texts),
      }),
      confirmLabel: t('Publish Report Card'),
    })
    if (!isSure) return
    const result = await publishWithQuestion(
      page,
      confirm => cards.bulkPublishReportCards(period, section.id, confirm),
      'reportCard.confirmIncomplete.bulkBody',
    )
    if (!result) return
    const {published, already_published: already} = result
    showAppSnackbar(t('reportCard.bulkPublished', {published, already}), 'success')
  }
  return <Button look="plain" label={t('reportCard.bulkPublish')} onPress={() => void publish()} />
}
