import type {ReactNode} from 'react'
import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {fileNameText} from '#/components/format/isolatedText'
import {Icon, type IconShape} from '#/components/Icon'
import {SkeletonList} from '#/components/SkeletonList'
import {Spinner} from '#/components/Spinner'
import {StatTile} from '#/components/StatTile'
import {Text} from '#/components/Text'
import {ImportRowCard} from '#/features/student-import/ImportRowCard'
import type {StudentImportRecord, StudentImportRowModel} from '#/features/student-import/records'
import {StudentImportCubit} from '#/features/student-import/StudentImportCubit'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {minusCircleIcon} from '#/icons/minusCircleIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {xCircleIcon} from '#/icons/xCircleIcon'
import {SpokenNews} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** The outcome of a file that somebody has approved or rejected. */
export function ImportOutcome({summary}: {summary: StudentImportRecord}) {
  const {t} = useTexts()
  const colors = useColors()
  const {file_name, status} = summary
  if (status === 'CANCELLED') {
    return (
      <Headline
        title={t('Import cancelled')}
        detail={fileNameText(file_name)}
        icon={xCircleIcon}
        color={colors.mutedText}
      />
    )
  }
  if (status !== 'APPLIED') {
    return (
      <Headline title={t('Applying import…')} detail={t('import.applyingHint')}>
        <Spinner size={48} />
      </Headline>
    )
  }
  return (
    <>
      <Headline
        title={t('Import completed')}
        detail={fileNameText(file_name)}
        icon={checkCircleIcon}
        color={colors.success}
      />
      <Counts summary={summary} />
      <LeftOut summary={summary} />
    </>
  )
}

interface HeadlineProps {
  title: string
  detail: string
  icon?: IconShape
  color?: string
  children?: ReactNode
}

function Headline({title, detail, icon, color = '', children}: HeadlineProps) {
  const colors = useColors()
  return (
    <View role="status" style={{alignItems: 'center', gap: space.medium, paddingVertical: space.larger}}>
      <SpokenNews text={title} />
      {icon ? <Icon icon={icon} look="fill" size={64} color={colors.asText(color)} /> : children}
      <Text role="heading" variant="title" align="center">
        {title}
      </Text>
      <Text tone="muted" align="center">
        {detail}
      </Text>
    </View>
  )
}

function Counts({summary}: {summary: StudentImportRecord}) {
  const {t} = useTexts()
  const colors = useColors()
  const {created_count, skipped_count, failed_count} = summary
  return (
    <View style={stacked.small}>
      <StatTile
        value={`${created_count ?? 0}`}
        label={t('Created')}
        icon={checkCircleIcon}
        color={colors.success}
      />
      <View style={columns.small}>
        <StatTile
          value={`${skipped_count ?? 0}`}
          label={t('Skipped')}
          icon={minusCircleIcon}
          color={colors.amber}
        />
        <StatTile
          value={`${failed_count ?? 0}`}
          label={t('Failed to import')}
          icon={warningCircleIcon}
          color={colors.error}
        />
      </View>
    </View>
  )
}

/** The students who were left out, by name, so that nobody has to look for them. */
function LeftOut({summary}: {summary: StudentImportRecord}) {
  const {t} = useTexts()
  const holder = useHolder(StudentImportCubit)
  const {leftOut} = useHolderState(holder)
  const {status, error, reload} = useLoads(holder, 'leftOut')
  const count = (summary.skipped_count ?? 0) + (summary.failed_count ?? 0)
  useLoad(() => count > 0 && holder.loadLeftOut(count), [count])
  if (count === 0) return null
  return (
    <View style={{gap: space.small, paddingTop: space.medium}}>
      <Text variant="label" weight="regular" tone="muted">
        {t('import.leftOutHint')}
      </Text>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {status === 'loading' ? <SkeletonList count={3} itemHeight={84} /> : null}
      <Rows title={t('Rows that failed to import')} rows={leftOut.filter(row => row.result === 'FAILED')} />
      <Rows title={t('Skipped')} rows={leftOut.filter(row => row.result !== 'FAILED')} />
    </View>
  )
}

function Rows({title, rows}: {title: string; rows: readonly StudentImportRowModel[]}) {
  if (rows.length === 0) return null
  return (
    <>
      <Text role="heading" variant="subtitle" weight="bold">
        {title}
      </Text>
      {rows.map(row => (
        <ImportRowCard key={row.id} row={row} />
      ))}
    </>
  )
}
