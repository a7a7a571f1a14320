import {useEffect, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import type {SectionChoice} from '#/features/academic/records'
import {AttendanceBloc} from '#/features/attendance/AttendanceBloc'
import {MarkEntriesCubit} from '#/features/attendance/MarkEntriesCubit'
import type {MarkEntry} from '#/features/attendance/marking'
import {preferences} from '#/platform/preferences'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useHolder} from '#/state/useHolder'

/** A class that is being marked: it outlasts a phone call that ends the program, and a session that runs out. */
interface UnsentMarks {
  readonly userId: string | undefined
  readonly today: string
  readonly section: SectionChoice
  readonly date: string
  readonly entries: readonly (readonly [studentId: string, MarkEntry])[]
}

const key = 'unsent_attendance'

const currentUserId = () => service(SessionCubit).state.user?.id

export const forgetUnsentMarks = (): void => void preferences.remove(key).catch(() => {})

/** What the same person had not sent earlier today. */
export function useUnsentMarks(today: string): UnsentMarks | undefined {
  const marks = useHolder(MarkEntriesCubit)
  const [unsent] = useState(() => readUnsentMarks(today))
  useEffect(() => {
    if (!unsent) return
    marks.restore(unsent.entries)
    showAppSnackbar(translate('form.inputIsBack'), 'info')
  }, [])
  return unsent
}

function readUnsentMarks(today: string): UnsentMarks | undefined {
  try {
    const kept: UnsentMarks | undefined = JSON.parse(preferences.get(key) ?? 'null') ?? undefined
    return kept?.userId === currentUserId() && kept?.today === today ? kept : undefined
  } catch {
    return undefined
  }
}

export function useKeepUnsentMarks(section: SectionChoice | undefined, date: string, today: string): void {
  const marks = useHolder(MarkEntriesCubit)
  const attendance = useHolder(AttendanceBloc)
  const [userId] = useState(currentUserId)
  useEffect(() => {
    if (!section) return
    return marks.listen(({entries}) => {
      if (entries.size === 0) return forgetUnsentMarks()
      const unsent: UnsentMarks = {userId, today, section, date, entries: [...entries]}
      preferences.set(key, JSON.stringify(unsent)).catch(() => {})
    })
  }, [section, date, today])
  useEffect(
    () => () => {
      // Whoever left the page was asked; but not when the session ended, or while the marks are on their way.
      if (currentUserId() === userId && !attendance.state.saving) forgetUnsentMarks()
    },
    [],
  )
}
