import {View} from 'react-native'
import {formatDayAndTime} from '#/components/format/dates'
import {isolatedName} from '#/components/format/isolatedText'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {
  AnnouncementReportsCubit,
  type AuditEntry,
} from '#/features/announcement-reports/AnnouncementReportsCubit'
import {auditDetail, auditLook} from '#/features/announcement-reports/auditLook'
import type {AnnouncementReportArguments} from '#/features/announcement-reports/routes'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {fullNameOf} from '#/session/fullNameOf'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad} from '#/state/useHolder'

/** The changes of an announcement since it was sent, with their writers, the latest first. */
export function AnnouncementAuditScreen({extra}: ScreenProps<AnnouncementReportArguments>) {
  const {t} = useTexts()
  const {announcementId} = extra
  const reports = useHolder(AnnouncementReportsCubit)
  useLoad(() => reports.loadAuditLog(announcementId), [announcementId])
  return (
    <Screen title={t('ann.audit.title')}>
      <HolderList
        holder={reports}
        part="changes"
        rowHeight={88}
        empty={{icon: clockCounterClockwiseIcon, message: t('ann.audit.empty')}}
        row={entry => <AuditEntryTile entry={entry} />}
      />
    </Screen>
  )
}

function AuditEntryTile({entry}: {entry: AuditEntry}) {
  const texts = useTexts()
  const colors = useColors()
  const {icon, color, title} = auditLook(entry.action)
  const detail = auditDetail(entry, texts)
  const name = entry.actor ? fullNameOf(entry.actor) : ''
  return (
    <SurfaceCard padding={space.medium}>
      <View style={columns.medium}>
        <IconTile icon={icon} color={colors[color]} size={40} />
        <View style={{flex: 1, gap: space.hair}}>
          <View style={wrapped.small}>
            <Text weight="medium" grow="wrapping">
              {title ? texts.t(title) : entry.action.replaceAll('_', ' ')}
            </Text>
            <TimeAgo time={entry.created_at} />
          </View>
          {detail ? <Text variant="label">{detail}</Text> : null}
          <Text variant="caption" tone="muted">
            {[name && isolatedName(name), formatDayAndTime(entry.created_at, texts.language)]
              .filter(Boolean)
              .join(' · ')}
          </Text>
        </View>
      </View>
    </SurfaceCard>
  )
}
