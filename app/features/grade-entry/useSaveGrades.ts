/*
 * Checks the entered marks, sends those that changed in one save and turns the outcome into
 * messages. The returned function lets changesOf compare the entries with the register, and only
 * if no entry has a problem and something changed does saveOnce get to run saveChanges. That puts
 * the scores into the shared entries holder, sends them, and afterwards either tells the holder
 * which were not stored or sorts the failure by student. A problem found here and a mark refused
 * by the server both end in showRow, which moves the focus to the student's field.
 */
import {showNoticeDialog} from '#/components/floating/showNoticeDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {formatScore} from '#/components/format/formatScore'
import {isolatedName} from '#/components/format/isolatedText'
import {saveOnce} from '#/components/saveOnce'
import {showUnsavedRowsDialog} from '#/components/showUnsavedRowsDialog'
import {GradeEntriesCubit} from '#/features/grade-entry/GradeEntriesCubit'
import {AssessmentDeletedException, GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import type {ScoreFields} from '#/features/grade-entry/GradeRowCard'
import {changesOf, errorsByStudent, scoreProblemText} from '#/features/grade-entry/marks'
import type {GradeSaveRow} from '#/features/grade-entry/records'
import type {Register} from '#/features/grade-entry/register'
import type {GradeEntry} from '#/features/grade-entry/useGradeEntry'
import {ApiException, AppException, isRefusal} from '#/session/AppException'
import {SessionScopeLoader} from '#/session/SessionScopeLoader'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

/** Saves the entered marks, all or none, and leads to the one that keeps them from being saved. */
export function useSaveGrades({register, send, uproot}: GradeEntry, fields: ScoreFields): () => void {
  const {t} = useTexts()
  const page = usePage()
  const marks = useHolder(GradeEntryBloc)
  const entries = useHolder(GradeEntriesCubit)

  // Looks for the field every 50 ms, at most 20 times, so it gives up silently after about a
  // second. Without a student id it returns at once.
  const showRow = async (studentId: string | undefined) => {
    // The student's row may have been hidden, and an old phone takes a while to draw it.
    for (let look = 0; studentId && look < 20; look++) {
      await new Promise(resolve => setTimeout(resolve, 50))
      const field = fields.current.get(studentId)
      if (field) return field.focus()
    }
  }

  async function saveChanges({markedAs, rows, max}: Register, changes: readonly GradeSaveRow[]) {
    // Written as saved marks are ("7.5" for "7.50"): after a lost answer, this tells which have arrived.
    const scores = changes.flatMap(({student_user_id: id, numeric_score: score}) =>
      typeof score === 'number' ? [[id, String(score)] as const] : [],
    )
    entries.restore([...entries.state.entries, ...scores])
    // A copy made before the wait, so marks typed while the request is under way do not alter what
    // keep gets as sent. Entries of students outside this register are left out.
    const sent = new Map([...entries.state.entries].filter(([id]) => rows.some(row => row.id === id)))
    try {
      let maxNow: number | undefined
      const notSaved = await send(async () => {
        const saved = await marks.saveGrades(markedAs, changes)
        maxNow = saved.max
        return saved.notStored
      })
      entries.keep(notSaved, sent)
      if (notSaved.length === 0) {
        // A missing or unchanged maximum needs only the short notice. If it went from 20 to 25,
        // the dialog names the new one.
        if (!max || !maxNow || maxNow === max) return showAppSnackbar(t('Grades saved'), 'success')
        const message = t('gradeEntry.newMaximum', {max: formatScore(maxNow)})
        return void showNoticeDialog(page, {title: t('Grades saved'), message})
      }
      const isRetried = await showUnsavedRowsDialog(page, {
        title: t('grades.unsavedTitle'),
        body: t('grades.unsavedBody', {count: notSaved.length}),
        names: notSaved.map(id => rows.find(row => row.id === id)?.name ?? id),
        retryLabel: t('grades.unsavedRetry'),
      })
      // Once this save is over.
      if (isRetried) setTimeout(save)
    } catch (failure) {
      const isGone = failure instanceof AssessmentDeletedException
      entries.noteFailure(isGone || isRefusal(failure))
      if (isGone) {
        uproot()
        void marks.reload('assessments')
        void marks.reload('series')
      }
      // A colleague may have taken the class over: then the page says so.
      if (failure instanceof ApiException && failure.code === 'FORBIDDEN') {
        void service(SessionScopeLoader).reloadTeacherAssignments()
      }
      const errors =
        failure instanceof AppException
          ? errorsByStudent(failure.fieldErrors, changes)
          : new Map<string, string>()
      // Without an error for a single student there is no row to lead to, so the failure goes on
      // to the caller. Past this line errors has at least one item.
      if (errors.size === 0) throw failure
      keepFromTelling(failure)
      entries.refuse(errors)
      // The first refused student in the order of the rows, not in that of the errors.
      const refused = rows.find(({id}) => errors.has(id))
      // A student who has left the class is not on the page any more: only this text names them.
      const reason = refused ? `${isolatedName(refused.name)}: ${errors.get(refused.id)}\n` : ''
      showAppSnackbar(reason + t('gradeEntry.nothingSaved'), 'error')
      void showRow(refused?.id)
    }
  }

  // Reads the entries afresh on each call, so a retry works with what stands there by then. One
  // problem stops the whole save, and only the first is shown.
  function save() {
    if (!register) return
    const {
      changes,
      problems: [problem],
    } = changesOf({...register, entries: entries.state.entries})
    if (problem) {
      const {row, reason} = problem
      entries.warn(row.id, scoreProblemText(reason, row, register.max))
      void showRow(row.id)
    } else if (changes.length === 0) {
      showAppSnackbar(t('gradeEntry.noChanges'))
    } else {
      void saveOnce('grades-save', undefined, () => saveChanges(register, changes))
    }
  }
  return save
}
