import {useState} from 'react'
import {View} from 'react-native'
import {ErrorView} from '#/components/ErrorView'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Icon, type IconShape} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {SkeletonList} from '#/components/SkeletonList'
import {Spinner} from '#/components/Spinner'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {formatSessionDateLabel} from '#/features/grade-entry/formatSessionDateLabel'
import {GradeEntriesCubit} from '#/features/grade-entry/GradeEntriesCubit'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import {isOthersClass} from '#/features/grade-entry/isOthersClass'
import type {SessionOccurrence} from '#/features/grade-entry/records'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {checkIcon} from '#/icons/checkIcon'
import {trashIcon} from '#/icons/trashIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface GradeEntrySessionSheetOptions {
  sectionId: string
  /** The day on the page. */
  date: string
  /** Undefined where today is no day of the series. */
  today: string | undefined
  /** Asks before marks of the shown day that are not saved are lost. */
  mayDiscard: () => Promise<boolean>
}

/** Lists the days of a series; answers with the chosen one, or that another one is to be picked. */
export const showSessionSheet = (
  page: PageScope,
  options: GradeEntrySessionSheetOptions,
): Promise<string | undefined> =>
  openSheet<string>(page, close => <GradeEntrySessionSheet {...options} onPick={close} />)

function GradeEntrySessionSheet({
  onPick,
  ...options
}: GradeEntrySessionSheetOptions & {onPick: (day: string) => void}) {
  const {t} = useTexts()
  const {date, today} = options
  const marks = useHolder(GradeEntryBloc)
  const {occurrences} = useHolderState(marks)
  const loads = useLoads(marks, 'occurrences')
  const isThere = useHolderState(marks, () => marks.has('occurrences'))
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <Text role="heading" variant="title">
        {t('gradeEntry.session.sheetTitle')}
      </Text>
      <SheetScroll contentContainerStyle={stacked.small}>
        {today && isThere && !occurrences.some(day => day.occurrence_date === today) ? (
          <DayTile
            icon={calendarCheckIcon}
            title={t('gradeEntry.session.backToToday')}
            detail={t('gradeEntry.session.todayNew')}
            isShown={date === today}
            onPress={() => onPick(today)}
          />
        ) : null}
        <Text variant="label" tone="muted">
          {t('gradeEntry.session.recorded')}
        </Text>
        {isThere ? (
          occurrences.map(day => <RecordedDay key={day.id} {...{...options, day, onPick}} />)
        ) : loads.status === 'failure' ? (
          <ErrorView error={loads.error} onRetry={loads.reload} />
        ) : (
          <SkeletonList count={4} itemHeight={56} />
        )}
        {isThere && occurrences.length === 0 ? (
          <Text tone="muted">{t('gradeEntry.session.previousEmpty')}</Text>
        ) : null}
        <View style={{marginTop: space.large}}>
          <DayTile
            icon={calendarDotsIcon}
            title={t('gradeEntry.session.otherDay')}
            detail={t('gradeEntry.session.otherDayHint')}
            onPress={() => onPick('other')}
          />
        </View>
      </SheetScroll>
    </View>
  )
}

interface RecordedDayProps extends GradeEntrySessionSheetOptions {
  day: SessionOccurrence
  onPick: (day: string) => void
}

function RecordedDay({day, sectionId, date: shownDate, today, mayDiscard, onPick}: RecordedDayProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const marks = useHolder(GradeEntryBloc)
  const entries = useHolder(GradeEntriesCubit)
  const user = useSession()
  const {subject} = useHolderState(marks)
  const mayDelete = hasPermission(user, 'MARK_UPDATE') && !isOthersClass(user, subject?.id, sectionId)
  const [isDeleting, setIsDeleting] = useState(false)
  const {occurrence_date: date, graded_count: count} = day
  const isShown = date === shownDate
  const label = formatSessionDateLabel(date, texts)

  const remove = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('gradeEntry.session.delete'),
      message: t('gradeEntry.session.deleteConfirm', {date: label, count}),
      isDestructive: true,
    })
    if (!isSure || (isShown && !(await mayDiscard()))) return
    setIsDeleting(true)
    await saveOnce('session-delete', day.id, async () => {
      await marks.deleteSessionDay(day)
      if (isShown) entries.clear()
      showAppSnackbar(t('gradeEntry.session.deleted'), 'success')
    })
    setIsDeleting(false)
  }
  return (
    <DayTile
      icon={date === today ? calendarCheckIcon : calendarBlankIcon}
      title={label}
      detail={t('gradeEntry.session.markedCount', {count})}
      isToday={date === today}
      isShown={isShown}
      onPress={date ? () => onPick(date) : undefined}
      trailing={
        !mayDelete ? null : isDeleting ? (
          <View style={{width: 44, alignItems: 'center'}}>
            <Spinner size={20} />
          </View>
        ) : (
          <IconButton
            icon={trashIcon}
            color={colors.asText(colors.error)}
            label={`${t('gradeEntry.session.delete')}: ${label}`}
            onPress={() => void remove()}
          />
        )
      }
    />
  )
}

interface DayTileProps {
  icon: IconShape
  title: string
  detail: string
  isToday?: boolean
  isShown?: boolean
  onPress: (() => void) | undefined
  trailing?: React.ReactNode
}

function DayTile({icon, title, detail, isToday = false, isShown = false, onPress, trailing}: DayTileProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <SurfaceCard padding={space.medium} trailing={trailing ?? null} {...(onPress && {onPress})}>
      <View style={beside.medium}>
        <Icon icon={icon} size={22} color={colors.asText(isShown ? colors.brand : colors.mutedText)} />
        <View style={{flex: 1, gap: space.hair}}>
          <View style={wrapped.small}>
            <Text weight={isShown ? 'bold' : 'medium'}>{title}</Text>
            {isToday ? (
              <StatusChip isDense label={t('gradeEntry.session.todayTag')} color={colors.brand} />
            ) : null}
          </View>
          <Text variant="caption" tone="muted">
            {detail}
          </Text>
        </View>
        {isShown ? <Icon icon={checkIcon} size={18} color={colors.asText(colors.brand)} /> : null}
      </View>
    </SurfaceCard>
  )
}
