import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {formatDateLong} from '#/components/format/dates'
import {percentText} from '#/components/format/percentText'
import {HolderView} from '#/components/HolderView'
import {Icon, type IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {FootButtons, PageFoot} from '#/components/PageFoot'
import {RateBar} from '#/components/RateBar'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {YearSheetTable} from '#/features/mark-sheets/YearSheetTable'
import {cardPeriodLabel} from '#/features/report-cards/cardPeriod'
import {GpaBadge} from '#/features/report-cards/GpaBadge'
import {hasLostMarks, hasReportCardDrift} from '#/features/report-cards/hasReportCardDrift'
import {confirmPublishing, publishWithQuestion} from '#/features/report-cards/publishWithQuestion'
import {ReportCardDetailBloc} from '#/features/report-cards/ReportCardDetailBloc'
import {PublicationChip, rankText} from '#/features/report-cards/ReportCardRow'
import type {ReportCardDetail} from '#/features/report-cards/records'
import {TermResultsTable} from '#/features/report-cards/TermResultsTable'
import {arrowsClockwiseIcon} from '#/icons/arrowsClockwiseIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {certificateIcon} from '#/icons/certificateIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {examIcon} from '#/icons/examIcon'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {userIcon} from '#/icons/userIcon'
import {warningIcon} from '#/icons/warningIcon'
import {attendanceRateColor} from '#/school/attendance/attendanceRate'
import {StudentNumbersCubit} from '#/school/students/StudentNumbersCubit'
import {hasPermission} from '#/session/permissions'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, columns} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** One report card as parents see it, with its menu. */
export function ReportCardViewerScreen({extra}: ScreenProps<Pages['/supervisor/report-card-detail']>) {
  const {t} = useTexts()
  const detail = useHolder(ReportCardDetailBloc)
  const {card} = useHolderState(detail)
  const mayPublish = hasPermission(useSession(), 'REPORT_CARD_PUBLISH')
  const {reportCardId} = extra
  useFeedback(detail)
  useLoad(() => detail.loadReportCardDetail(reportCardId), [reportCardId])
  return (
    <Screen title={t('Report Card')} subtitle={card ? studentNameOf(card) : undefined}>
      {card === null ? (
        <EmptyListView icon={certificateIcon} message={t('This report card is not available yet')} />
      ) : (
        <HolderView holder={detail} parts={['card']}>
          {() => (card ? <ReportCardBody card={card} mayPublish={mayPublish} /> : null)}
        </HolderView>
      )}
      {card && mayPublish ? <ActionBar card={card} /> : null}
    </Screen>
  )
}

function useReissue(card: ReportCardDetail) {
  const {t} = useTexts()
  const detail = useHolder(ReportCardDetailBloc)
  return async () => {
    const isDone = await detail.reissueReportCard(card).catch(() => undefined)
    if (isDone) showAppSnackbar(t('reportCard.reissued'), 'success')
  }
}

function ActionBar({card}: {card: ReportCardDetail}) {
  const {t} = useTexts()
  const page = usePage()
  const detail = useHolder(ReportCardDetailBloc)
  const {saving} = useHolderState(detail)
  const reissue = useReissue(card)
  const publish = async () => {
    if (!(await confirmPublishing(page, studentNameOf(card)))) return
    const isDone = await publishWithQuestion(
      page,
      confirm => detail.publishReportCardDetail(card.id, confirm),
      'reportCard.confirmIncomplete.body',
    )
    if (isDone) showAppSnackbar(t('Report card published'), 'success')
  }
  const isLost = hasLostMarks(card)
  if (isLost && card.is_published) return null
  return (
    <PageFoot>
      <FootButtons>
        {isLost ? null : (
          <View style={{flexGrow: 1}}>
            <Button
              isWide
              look="tinted"
              icon={arrowsClockwiseIcon}
              label={t('reportCard.reissue')}
              isDisabled={saving}
              onPress={() => void reissue()}
            />
          </View>
        )}
        {card.is_published ? null : (
          <View style={{flexGrow: 1, flexShrink: 1}}>
            <Button
              isWide
              icon={checkCircleIcon}
              label={t('Publish Report Card')}
              isDisabled={saving}
              onPress={() => void publish()}
            />
          </View>
        )}
      </FootButtons>
    </PageFoot>
  )
}

function ReportCardBody({card, mayPublish}: {card: ReportCardDetail; mayPublish: boolean}) {
  const {t, language} = useTexts()
  const colors = useColors()
  const {kind, mark_sheet, year_mark_sheet, missing_subject_count: missing, published_at} = card
  const reissue = useReissue(card)
  const results = () => {
    if (year_mark_sheet && year_mark_sheet.subjects.length > 0) {
      return <YearSheetTable sheet={year_mark_sheet} hasOverall={false} />
    }
    if (mark_sheet && mark_sheet.subjects.length > 0) return <TermResultsTable sheet={mark_sheet} />
    return (
      <SurfaceCard>
        <EmptyListView icon={examIcon} message={t('reportCard.noResults')} />
      </SurfaceCard>
    )
  }
  return (
    <>
      {hasReportCardDrift(card) ? (
        <Warning
          title={t('reportCard.drift')}
          detail={t(hasLostMarks(card) ? 'reportCard.lostMarks' : 'reportCard.driftHint')}
        >
          {mayPublish && !hasLostMarks(card) ? (
            <Button
              look="plain"
              isFlush
              icon={arrowsClockwiseIcon}
              label={t('reportCard.reissue')}
              onPress={() => void reissue()}
            />
          ) : null}
        </Warning>
      ) : null}
      <Summary card={card} />
      <Figures card={card} />
      {kind === 'YEAR' && missing ? (
        <Warning
          title={t('reportCard.incompleteNote', {count: missing})}
          detail={t('reportCard.incompleteHint')}
        />
      ) : null}
      <View style={{gap: space.medium, marginTop: space.medium}}>
        <Text role="heading" variant="subtitle" weight="bold">
          {t('reportCard.resultsTitle')}
        </Text>
        {results()}
      </View>
      <Remark title={t('Teacher Remarks')} icon={userIcon} text={card.teacher_remarks} />
      <Remark title={t('Supervisor Remarks')} icon={shieldCheckIcon} text={card.supervisor_remarks} />
      {published_at ? (
        <View style={[beside.small, {marginTop: space.medium}]}>
          <Icon icon={checkCircleIcon} size={18} color={colors.asText(colors.success)} />
          <Text variant="label" tone="muted">
            {t('reportCard.publishedOn', {date: formatDateLong(published_at, language)})}
          </Text>
        </View>
      ) : null}
    </>
  )
}

function Warning({title, detail, children}: {title: string; detail: string; children?: ReactNode}) {
  const colors = useColors()
  return (
    <View
      role="status"
      style={{
        flexDirection: 'row',
        gap: space.medium,
        padding: space.large,
        borderRadius: corners.large,
        backgroundColor: withOpacity(colors.warning, 0.12),
      }}
    >
      <Icon icon={warningIcon} color={colors.asText(colors.warning)} />
      <View style={{flex: 1, gap: space.tiny, alignItems: 'flex-start'}}>
        <Text weight="bold">{title}</Text>
        <Text variant="label" weight="regular">
          {detail}
        </Text>
        {children}
      </View>
    </View>
  )
}

function Summary({card}: {card: ReportCardDetail}) {
  const texts = useTexts()
  const colors = useColors()
  const numbers = useHolder(StudentNumbersCubit)
  const number = useHolderState(numbers, state => state.numbers.get(card.student_user_id))
  const name = studentNameOf(card)
  useLoad(() => numbers.lookUp([name]), [name])
  return (
    <SurfaceCard padding={20} style={{alignItems: 'center', gap: space.small}}>
      <Text variant="title" align="center">
        {cardPeriodLabel(card, texts)}
      </Text>
      <Text weight="bold" align="center">
        {[name, number].filter(Boolean).join(' · ')}
      </Text>
      <View style={[columns.small, {flexWrap: 'wrap', justifyContent: 'center'}]}>
        {card.academic_year ? (
          <StatusChip isDense icon={calendarDotsIcon} label={card.academic_year.name} color={colors.indigo} />
        ) : null}
        <PublicationChip isPublished={card.is_published} />
      </View>
    </SurfaceCard>
  )
}

function Figures({card}: {card: ReportCardDetail}) {
  const {t} = useTexts()
  const colors = useColors()
  const {attendance_percentage: attendance} = card
  const rank = rankText(card)
  return (
    <View style={[columns.small, {flexWrap: 'wrap'}]}>
      <Figure label={t('GPA')}>
        <GpaBadge isLarge value={card.gpa} />
      </Figure>
      {rank ? (
        <Figure label={t('Rank')}>
          <Text variant="subtitle" weight="bold">
            {rank}
          </Text>
        </Figure>
      ) : null}
      {attendance === null ? null : (
        <Figure label={t('Attendance')}>
          <Text variant="subtitle" weight="bold">
            {percentText(attendance)}
          </Text>
          <RateBar rate={attendance} color={attendanceRateColor(attendance, colors)} />
        </Figure>
      )}
    </View>
  )
}

function Figure({label, children}: {label: string; children: ReactNode}) {
  const leastWidth = 90 * useTextScale()
  return (
    <SurfaceCard padding={space.medium} style={{flexGrow: 1, flexBasis: leastWidth, gap: space.small}}>
      <Text variant="caption" tone="muted">
        {label}
      </Text>
      {children}
    </SurfaceCard>
  )
}

function Remark({title, icon, text}: {title: string; icon: IconShape; text: string | null}) {
  const colors = useColors()
  if (!text?.trim()) return null
  return (
    <SurfaceCard padding={space.large} style={columns.medium}>
      <IconTile icon={icon} color={colors.brand} />
      <View style={{flex: 1, gap: space.tiny}}>
        <Text weight="bold">{title}</Text>
        <Text>{text.trim()}</Text>
      </View>
    </SurfaceCard>
  )
}
