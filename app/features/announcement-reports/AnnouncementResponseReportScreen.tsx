import {useState} from 'react'
import {View} from 'react-native'
import {formatDayAndTime} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {RowText} from '#/components/RowText'
import {Screen} from '#/components/Screen'
import {StarRatingRow} from '#/components/StarRatingRow'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {WrittenText} from '#/components/WrittenText'
import {
  AnnouncementReportsCubit,
  type ResponseOfParent,
} from '#/features/announcement-reports/AnnouncementReportsCubit'
import {ReportIntro} from '#/features/announcement-reports/ReportIntro'
import type {AnnouncementReportArguments} from '#/features/announcement-reports/routes'
import {chartBarHorizontalIcon} from '#/icons/chartBarHorizontalIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {circleIcon} from '#/icons/circleIcon'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** Each parent's answer to a vote or a rating. */
export function AnnouncementResponseReportScreen({extra}: ScreenProps<AnnouncementReportArguments>) {
  const {t} = useTexts()
  const {announcementId} = extra
  const reports = useHolder(AnnouncementReportsCubit)
  const {responses} = useHolderState(reports)
  const {responded_count: responded, total_recipients: total, average_rating: average} = responses
  const isLoaded = useHolderState(reports, () => reports.has('responses'))
  const [showsOpen, setShowsOpen] = useState(false)
  useLoad(() => reports.loadResponseReport(announcementId), [announcementId])
  return (
    <Screen title={t('ann.responses.title')}>
      <HolderList
        holder={reports}
        part="responses"
        intro={
          isLoaded ? (
            <ReportIntro
              icon={chartBarHorizontalIcon}
              summary={t('ann.responses.header', {responded, total})}
              labels={[t('ann.responses.respondedTab'), t('ann.responses.notRespondedTab')]}
              counts={[responded, total]}
              showsOpen={showsOpen}
              onChange={setShowsOpen}
            >
              {average === null ? null : (
                <View style={[beside.small, {marginTop: space.small}]}>
                  <StarRatingRow size={22} rating={average} label={t('ann.responses.title')} />
                  <Text weight="bold">{isolatedText(average.toFixed(1))}</Text>
                </View>
              )}
            </ReportIntro>
          ) : undefined
        }
        select={parents => parents.filter(parent => parent.responded !== showsOpen)}
        siftedBy={String(showsOpen)}
        keyOf={parent => parent.parent_user_id}
        nameOf={parent => parent.parent_name}
        rowHeight={90}
        empty={{
          icon: chartBarHorizontalIcon,
          message: t(showsOpen ? 'ann.responses.nobodyLeft' : 'ann.responses.none'),
        }}
        row={parent => <ResponseTile parent={parent} />}
      />
    </Screen>
  )
}

function ResponseTile({parent}: {parent: ResponseOfParent}) {
  const texts = useTexts()
  const {t, language} = texts
  const colors = useColors()
  const reports = useHolder(AnnouncementReportsCubit)
  const options = useHolderState(reports, state => state.responses.option_counts)
  const {parent_name, student_names, responded, rating, note, selected_option_ids, responded_at} = parent
  const chosen = (selected_option_ids ?? []).flatMap(
    id => options.find(option => option.option_id === id)?.label ?? [],
  )
  return (
    <SurfaceCard padding={space.medium}>
      <View style={columns.small}>
        <Icon
          icon={responded ? checkCircleIcon : circleIcon}
          size={18}
          look={responded ? 'fill' : 'line'}
          color={colors.asText(responded ? colors.success : colors.mutedText)}
        />
        <View style={{flex: 1, gap: space.tiny}}>
          <View style={beside.small}>
            <RowText
              end={
                responded && responded_at ? (
                  <Text variant="caption" tone="muted">
                    {formatDayAndTime(responded_at, language)}
                  </Text>
                ) : null
              }
            >
              <Text weight="medium">{parent_name || '—'}</Text>
            </RowText>
          </View>
          {student_names.length > 0 ? (
            <Text variant="caption" tone="muted">
              {listText(student_names, texts)}
            </Text>
          ) : null}
          {rating === null ? null : (
            <StarRatingRow size={18} rating={rating} label={`${t('ann.responses.title')}: ${rating}`} />
          )}
          {chosen.length > 0 ? (
            <Text variant="label" tone="accent">
              {listText(chosen, texts)}
            </Text>
          ) : null}
          {note ? <WrittenText variant="label" weight="regular" text={note} /> : null}
        </View>
      </View>
    </SurfaceCard>
  )
}
