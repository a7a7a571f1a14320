import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedText} from '#/components/format/isolatedText'
import {percentText} from '#/components/format/percentText'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {cardPeriodLabel} from '#/features/report-cards/cardPeriod'
import {GpaBadge} from '#/features/report-cards/GpaBadge'
import {confirmPublishing, publishWithQuestion} from '#/features/report-cards/publishWithQuestion'
import {ReportCardsBloc} from '#/features/report-cards/ReportCardsBloc'
import type {ReportCardInfo} from '#/features/report-cards/records'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {warningIcon} from '#/icons/warningIcon'
import {hasPermission} from '#/session/permissions'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

/** 3 / 28 */
export const rankText = ({
  rank_in_section: rank,
  total_students: total,
}: Pick<ReportCardInfo, 'rank_in_section' | 'total_students'>): string | undefined => {
  if (rank === null) return undefined
  return isolatedText(
    [rank, total].flatMap(number => (number === null ? [] : Math.trunc(number))).join(' / '),
  )
}

interface ReportCardRowProps {
  card: ReportCardInfo
  /** Set where another student has the same name. */
  studentNumber: string | undefined
}

/** One card of the list, with its figures. */
export function ReportCardRow({card, studentNumber}: ReportCardRowProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const cards = useHolder(ReportCardsBloc)
  const mayPublish = hasPermission(useSession(), 'REPORT_CARD_PUBLISH')
  const {id, kind, is_published, missing_subject_count: missing, attendance_percentage} = card
  const name = studentNameOf(card)
  const rank = rankText(card)
  const publish = async () => {
    if (!(await confirmPublishing(page, name))) return
    const published = await publishWithQuestion(
      page,
      confirm => cards.publishReportCard(id, confirm),
      'reportCard.confirmIncomplete.body',
    )
    if (published) showAppSnackbar(t('Report card published'), 'success')
  }
  const facts = [
    studentNumber,
    rank && `${t('Rank')}: ${rank}`,
    attendance_percentage !== null && `${t('Attendance')}: ${percentText(attendance_percentage)}`,
  ].filter(Boolean)
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => void service(Router).push('/supervisor/report-card-detail', {reportCardId: id})}
      trailsBelow
      trailing={
        mayPublish && !is_published ? (
          <View style={{alignSelf: 'flex-end', paddingEnd: space.tiny, marginTop: -space.medium}}>
            <Button look="plain" label={t('Publish Report Card')} onPress={() => void publish()} />
          </View>
        ) : null
      }
    >
      <View style={beside.medium}>
        <InitialsAvatar name={name} radius={22} />
        <View style={{flex: 1, gap: space.tight}}>
          <Text weight="bold" numberOfLines={1}>
            {name}
          </Text>
          <View style={wrapped.tiny}>
            <GpaBadge value={card.gpa} />
            <StatusChip isDense label={cardPeriodLabel(card, texts)} color={colors.indigo} />
            {kind === 'YEAR' && missing ? (
              <StatusChip
                isDense
                icon={warningIcon}
                label={t('reportCard.incompleteChip', {count: missing})}
                color={colors.warning}
              />
            ) : null}
            <PublicationChip isPublished={is_published} />
          </View>
          {facts.length > 0 ? (
            <Text variant="caption" tone="muted">
              {facts.join(' · ')}
            </Text>
          ) : null}
        </View>
      </View>
    </SurfaceCard>
  )
}

export function PublicationChip({isPublished}: {isPublished: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  return isPublished ? (
    <StatusChip isDense icon={checkCircleIcon} label={t('Published')} color={colors.brand} />
  ) : (
    <StatusChip isDense icon={pencilSimpleIcon} label={t('Draft')} color={colors.amber} />
  )
}
