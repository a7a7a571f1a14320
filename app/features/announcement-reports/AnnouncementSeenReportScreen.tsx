import {useState} from 'react'
import {View} from 'react-native'
import {formatDayAndTime} from '#/components/format/dates'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {RowText} from '#/components/RowText'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {
  AnnouncementReportsCubit,
  type SeenReportStudent,
} from '#/features/announcement-reports/AnnouncementReportsCubit'
import {ReportIntro} from '#/features/announcement-reports/ReportIntro'
import type {AnnouncementReportArguments} from '#/features/announcement-reports/routes'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {checkIcon} from '#/icons/checkIcon'
import {circleIcon} from '#/icons/circleIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {xIcon} from '#/icons/xIcon'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** For each student, whether an announcement was read, and by whom. */
export function AnnouncementSeenReportScreen({extra}: ScreenProps<AnnouncementReportArguments>) {
  const {t} = useTexts()
  const {announcementId} = extra
  const reports = useHolder(AnnouncementReportsCubit)
  const {seen_students: seen, total_students: total} = useHolderState(reports, state => state.seen)
  const isLoaded = useHolderState(reports, () => reports.has('seen'))
  const [showsOpen, setShowsOpen] = useState(false)
  useLoad(() => reports.loadSeenReport(announcementId), [announcementId])
  return (
    <Screen title={t('ann.seen.title')}>
      <HolderList
        holder={reports}
        part="seen"
        intro={
          isLoaded ? (
            <ReportIntro
              icon={eyeIcon}
              summary={t('ann.seen.header', {seen, total})}
              labels={[t('ann.seen.seenTab'), t('ann.seen.unseenTab')]}
              counts={[seen, total]}
              showsOpen={showsOpen}
              onChange={setShowsOpen}
            />
          ) : undefined
        }
        select={students => students.filter(student => student.seen !== showsOpen)}
        siftedBy={String(showsOpen)}
        keyOf={student => student.student_user_id}
        nameOf={student => student.student_name}
        rowHeight={110}
        empty={{icon: eyeIcon, message: t(showsOpen ? 'ann.seen.nobodyLeft' : 'ann.seen.none')}}
        row={student => <SeenStudentTile student={student} />}
      />
    </Screen>
  )
}

function SeenStudentTile({student}: {student: SeenReportStudent}) {
  const {language} = useTexts()
  const colors = useColors()
  const {student_name, section_name, seen, parents} = student
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.small}>
        <View style={beside.small}>
          <Icon
            icon={seen ? checkCircleIcon : circleIcon}
            size={18}
            look={seen ? 'fill' : 'line'}
            color={colors.asText(seen ? colors.success : colors.mutedText)}
          />
          <RowText
            end={
              section_name ? (
                <Text variant="caption" tone="muted">
                  {section_name}
                </Text>
              ) : null
            }
          >
            <Text weight="medium">{student_name}</Text>
          </RowText>
        </View>
        {parents.map(({parent_user_id, parent_name, is_read, read_at}) => (
          <View key={parent_user_id} style={[beside.small, {paddingStart: 26}]}>
            <Icon
              icon={is_read ? checkIcon : xIcon}
              size={14}
              color={colors.asText(is_read ? colors.success : colors.error)}
            />
            <RowText
              end={
                is_read && read_at ? (
                  <Text variant="caption" tone="muted">
                    {formatDayAndTime(read_at, language)}
                  </Text>
                ) : null
              }
            >
              <Text variant="label" weight="regular">
                {parent_name || '—'}
              </Text>
            </RowText>
          </View>
        ))}
      </View>
    </SurfaceCard>
  )
}
