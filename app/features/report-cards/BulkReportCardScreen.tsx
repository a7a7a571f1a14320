import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {Icon} from '#/components/Icon'
import {FootButtons, PageFoot} from '#/components/PageFoot'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {CardPeriodPicker} from '#/features/report-cards/CardPeriodPicker'
import {cardPeriodOf} from '#/features/report-cards/cardPeriod'
import type {ReportCardBulkGenerate} from '#/features/report-cards/operations.generated'
import {ReportCardsBloc} from '#/features/report-cards/ReportCardsBloc'
import {certificateIcon} from '#/icons/certificateIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {doorIcon} from '#/icons/doorIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface Place {
  readonly id: string
  readonly name: string
}

/** Issues the cards of a section or grade, after a preview. */
export function BulkReportCardScreen({extra}: ScreenProps<Pages['/supervisor/report-cards/bulk']>) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const cards = useHolder(ReportCardsBloc)
  const {outcome, saving} = useHolderState(cards)
  const [isByGrade, setIsByGrade] = useState(false)
  const [section, setSection] = useState<Place | undefined>(
    extra?.sectionId ? {id: extra.sectionId, name: extra.sectionName ?? ''} : undefined,
  )
  const [grade, setGrade] = useState<Place>()
  const [chosen, setChosen] = useState(extra?.termId)
  const [includesPublished, setIncludesPublished] = useState(false)
  const periodId = chosen ?? session.currentTermId
  const period = cardPeriodOf(periodId, session)
  useFeedback(cards)

  /** The preview belongs to the choices before. */
  const choosing =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      cards.forgetOutcome()
      set(value)
    }
  const pick = async () => {
    const place = await (isByGrade ? showGradePickerSheet(page) : showSectionPickerSheet(page))
    if (place) choosing(isByGrade ? setGrade : setSection)({id: place.id, name: gradeSectionLabel(place)})
  }
  const issue = async (isPreview: boolean) => {
    const place = isByGrade ? grade : section
    if (!place) {
      return showFieldRequiredWarning(
        t(isByGrade ? 'reportCard.bulk.scopeGrade' : 'reportCard.bulk.scopeSection'),
        t(isByGrade ? 'reportCard.bulk.pickGrade' : 'reportCard.bulk.pickSection'),
      )
    }
    if (!period) return
    await cards.bulkGenerateReportCards({
      ...period,
      ...(isByGrade ? {grade_id: place.id} : {section_id: place.id}),
      ...(isPreview && {dry_run: true}),
      ...(includesPublished && {include_published: true}),
    })
    if (!isPreview) showAppSnackbar(t('reportCard.bulk.issued'), 'success')
  }
  const start = (isPreview: boolean) => () =>
    void saveOnce('report-cards-bulk', undefined, () => issue(isPreview))
  const place = isByGrade ? grade : section
  return (
    <Screen title={t('reportCard.bulk.title')}>
      <PageScroll style={{paddingBottom: space.largest, gap: space.large}}>
        <SegmentedChoice
          label={t('reportCard.bulk.scope')}
          options={[
            {value: false, label: t('reportCard.bulk.scopeSection')},
            {value: true, label: t('reportCard.bulk.scopeGrade')},
          ]}
          value={isByGrade}
          onChange={choosing(setIsByGrade)}
        />
        <SelectionField
          icon={isByGrade ? graduationCapIcon : doorIcon}
          value={place?.name}
          hint={t(isByGrade ? 'reportCard.bulk.pickGrade' : 'reportCard.bulk.pickSection')}
          onPress={() => void pick()}
        />
        <CardPeriodPicker value={periodId} onChange={choosing(setChosen)} />
        <SurfaceCard padding={space.large}>
          <SwitchRow
            title={t('reportCard.bulk.includePublished')}
            detail={t('reportCard.bulk.includePublishedHint')}
            value={includesPublished}
            onChange={choosing(setIncludesPublished)}
          />
        </SurfaceCard>
        {outcome ? <BulkReportCardResultCard outcome={outcome} /> : null}
      </PageScroll>
      <Bar isBusy={saving} isReady={period !== undefined} onPreview={start(true)} onIssue={start(false)} />
    </Screen>
  )
}

interface BarProps {
  isBusy: boolean
  isReady: boolean
  onPreview: () => void
  onIssue: () => void
}

function Bar({isBusy, isReady, onPreview, onIssue}: BarProps) {
  const {t} = useTexts()
  return (
    <PageFoot>
      <FootButtons>
        <Button
          isEqual
          look="tinted"
          height={52}
          icon={eyeIcon}
          label={t('reportCard.bulk.preview')}
          isDisabled={isBusy || !isReady}
          onPress={onPreview}
        />
        <Button
          isEqual
          height={52}
          icon={certificateIcon}
          label={t('reportCard.bulk.issue')}
          isBusy={isBusy}
          isDisabled={!isReady}
          onPress={onIssue}
        />
      </FootButtons>
    </PageFoot>
  )
}

function BulkReportCardResultCard({outcome}: {outcome: ReportCardBulkGenerate}) {
  const {t} = useTexts()
  const colors = useColors()
  const {dry_run: isPreview} = outcome
  const lines: readonly (readonly [TextKey & `reportCard.bulk.${string}`, number, boolean?])[] = [
    ['reportCard.bulk.total', outcome.total_students],
    ['reportCard.bulk.created', outcome.created],
    ['reportCard.bulk.updated', outcome.updated],
    ['reportCard.bulk.skippedNoMarks', outcome.skipped_no_marks, true],
    ['reportCard.bulk.skippedPublished', outcome.skipped_published, true],
    ['reportCard.bulk.incomplete', outcome.incomplete_count, true],
  ]
  return (
    <SurfaceCard padding={space.large} style={stacked.small}>
      <View style={beside.small}>
        <Icon
          icon={isPreview ? eyeIcon : checkCircleIcon}
          size={20}
          color={colors.asText(isPreview ? colors.brand : colors.success)}
        />
        <Text role="heading" variant="subtitle" grow>
          {t(isPreview ? 'reportCard.bulk.previewTitle' : 'reportCard.bulk.doneTitle')}
        </Text>
      </View>
      {lines
        .filter(([, count, isSeldom]) => !isSeldom || count > 0)
        .map(([text, count]) => (
          <Text
            key={text}
            {...(text === 'reportCard.bulk.incomplete' && {color: colors.asText(colors.warning)})}
          >
            {t(text as 'reportCard.bulk.total', {count})}
          </Text>
        ))}
    </SurfaceCard>
  )
}
