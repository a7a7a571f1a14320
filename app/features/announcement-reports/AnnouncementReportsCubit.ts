import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import type {
  AnnouncementAuditListItems,
  AnnouncementResponseReport,
  AnnouncementResponseReportItems,
  AnnouncementSeenReport,
  AnnouncementSeenReportItems,
} from '#/features/announcements/operations.generated'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

export type SeenReportStudent = AnnouncementSeenReportItems
export type ResponseOfParent = AnnouncementResponseReportItems
export type AuditEntry = AnnouncementAuditListItems

type SeenReport = Pick<AnnouncementSeenReport, 'seen_students' | 'total_students'> &
  ListPage<SeenReportStudent>
type ResponseReport = Omit<AnnouncementResponseReport, 'items' | '__typename'> & ListPage<ResponseOfParent>

interface AnnouncementReportsState {
  readonly seen: SeenReport
  readonly responses: ResponseReport
  readonly changes: readonly AuditEntry[]
}

/** Reports on an announcement: its readers, their answers, and its changes since it was sent. */
export class AnnouncementReportsCubit extends LoadingHolder<AnnouncementReportsState> {
  constructor(private readonly repository = service(AnnouncementsRepository)) {
    super({
      seen: {...noPages, seen_students: 0, total_students: 0},
      responses: {
        ...noPages,
        total_recipients: 0,
        responded_count: 0,
        average_rating: null,
        option_counts: [],
      },
      changes: [],
    })
  }

  loadSeenReport(announcementId: string): Promise<void> {
    const request = async () => {
      const report = await this.repository.loadSeenReport(announcementId)
      return {...report, total: report.items.length}
    }
    return this.load('seen', request, announcementId)
  }

  loadResponseReport(announcementId: string): Promise<void> {
    const request = async () => {
      const report = await this.repository.loadResponseReport(announcementId)
      return {...report, total: report.items.length}
    }
    return this.load('responses', request, announcementId)
  }

  loadAuditLog(announcementId: string): Promise<void> {
    return this.load(
      'changes',
      () => this.repository.loadAnnouncementAuditLog(announcementId),
      announcementId,
    )
  }
}
