import type {ReactNode} from 'react'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {ErrorView} from '#/components/ErrorView'
import type {IconShape} from '#/components/Icon'
import {SkeletonList} from '#/components/SkeletonList'
import {useIsReadyToDraw} from '#/components/useIsReadyToDraw'
import {useReturn} from '#/shell/router/shown'
import type {Loads} from '#/state/useLoads'

interface ReportPanelProps<Report> {
  loads: Loads
  /** Undefined while the report loads. */
  report: Report | undefined
  isEmpty: (report: Report) => boolean
  emptyText: string
  emptyIcon: IconShape
  children: (report: Report) => ReactNode
}

/** A report, or the reason why it is missing. A loaded one stays when it cannot be loaded again. */
export function ReportPanel<Report>({
  loads: {status, error, reload},
  report,
  isEmpty,
  emptyText,
  emptyIcon,
  children,
}: ReportPanelProps<Report>) {
  const retry = () => void reload()
  useReturn(retry)
  const isReady = useIsReadyToDraw(report !== undefined)
  if (report === undefined || !isReady)
    return status === 'failure' ? (
      <ErrorView error={error} onRetry={retry} />
    ) : (
      <SkeletonList count={5} itemHeight={72} />
    )
  return (
    <>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={retry} /> : null}
      {isEmpty(report) ? <EmptyListView icon={emptyIcon} message={emptyText} /> : children(report)}
    </>
  )
}
