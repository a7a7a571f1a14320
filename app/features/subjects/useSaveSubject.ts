import {useState} from 'react'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {subjectTermsLabel} from '#/components/format/termLabels'
import type {Form} from '#/components/useForm'
import {changesOf, createInputOf, removedTerms, type SubjectDraft} from '#/features/subjects/subjectForm'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {AppException, failureCodeOf} from '#/session/AppException'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

/** The refusals of the chosen terms, which are shown beside them. */
const termRefusals: ReadonlySet<string | undefined> = new Set([
  'SUBJECT_TERM_HAS_GRADES',
  'SUBJECT_TERM_HAS_ASSESSMENTS',
  'SUBJECT_TERMS_REQUIRED',
  'SUBJECT_TERMS_CONFLICT',
  'SUBJECT_TERMS_YEAR_MISMATCH',
  'SUBJECT_MULTI_TERM_LEGACY_UPDATE',
  'SUBJECT_HAS_ENROLLMENTS',
  'SUBJECT_YEAR_CHANGE_BLOCKED',
  'ENROLL_SUBJECT_COVERED',
])

/** Saves the form and leaves it. Where lessons of a term would be deleted, the user is asked first. */
export function useSaveSubject(
  {add}: Pick<Form<SubjectDraft, SubjectItem>, 'add'>,
  subject: SubjectItem | undefined,
) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const subjects = useHolder(SubjectsBloc)
  const leave = useLeavePage()
  const {currentAcademicYearId} = useSession()
  const [termsError, setTermsError] = useState<string>()

  async function send(draft: SubjectDraft, removeLessons: boolean) {
    if (!subject) return add(() => subjects.createSubject(createInputOf(draft, currentAcademicYearId)))
    const changes = changesOf(subject, draft)
    const removal = removeLessons && {remove_schedule_slots: true}
    return changes && subjects.updateSubject({id: subject.id, ...changes, ...removal})
  }

  const askToRemoveLessons = (draft: SubjectDraft) => {
    const terms = {is_whole_year: false, terms: subject ? removedTerms(subject, draft.terms) : []}
    return showConfirmDialog(page, {
      title: t('subjectTerms.removeLessons.title'),
      message: t('subjectTerms.removeLessons.message', {terms: subjectTermsLabel(terms, texts)}),
      confirmLabel: t('subjectTerms.removeLessons.confirm'),
      isDestructive: true,
    })
  }

  async function save(draft: SubjectDraft, removeLessons = false): Promise<void> {
    setTermsError(undefined)
    try {
      await send(draft, removeLessons)
    } catch (error) {
      const code = failureCodeOf(error)
      if (!(error instanceof AppException) || !code) throw error
      if (code === 'SUBJECT_TERM_HAS_SCHEDULE') {
        keepFromTelling(error)
        if (await askToRemoveLessons(draft)) await save(draft, true)
        return
      }
      if (!termRefusals.has(code)) throw error
      keepFromTelling(error)
      setTermsError(withoutFieldNames(error.message))
      return
    }
    leave()
  }

  return {save, termsError, forgetTermsError: () => setTermsError(undefined)}
}

/** The server may begin each line with the name of a field: "term_ids: …". */
const withoutFieldNames = (message: string): string =>
  message
    .split('\n')
    .map(line => line.replace(/^\s*[a-z_.0-9]+:\s*/, ''))
    .join('\n')
