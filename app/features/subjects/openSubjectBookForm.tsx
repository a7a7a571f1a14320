import {useEffect} from 'react'
import {Button} from '#/components/Button'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {bookBookmarkIcon} from '#/icons/bookBookmarkIcon'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {
  type ExistingAttachment,
  hindranceOf,
  isBusy,
  keptFiles,
  uploadedFileIds,
} from '#/school/files/AttachmentUploadCubit'
import {ComposerAttachmentStrip} from '#/school/files/ComposerAttachmentStrip'
import {pickComposerAttachments} from '#/school/files/pickComposerAttachments'
import {useAttachments} from '#/school/files/useAttachments'
import {type SubjectBookItem, SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'

const mostFiles = 10

/** Changes a book of a subject; without one, a new one is added. */
export const openSubjectBookForm = (
  page: PageScope,
  subjectId: string,
  book?: SubjectBookItem,
): Promise<unknown> =>
  openSheet(page, close => <SubjectBookFormSheet subjectId={subjectId} book={book} onClose={close} />)

interface SubjectBookFormSheetProps {
  subjectId: string
  book: SubjectBookItem | undefined
  onClose: () => void
}

function SubjectBookFormSheet({subjectId, book, onClose}: SubjectBookFormSheetProps) {
  const {t} = useTexts()
  const page = usePage()
  const subjects = useHolder(SubjectsBloc)
  const opened = {
    title: book?.title ?? '',
    author: book?.author ?? '',
    isbn: book?.isbn ?? '',
    files: filesOf(book),
  }
  const form = useForm(['subject-book-save', book?.id ?? subjectId], opened, {
    isNew: !book,
    ...useShownList(subjects, 'books'),
    describe: ({title, author}) => [title, author],
  })
  const {files: kept, ...texts} = form.fields
  const {title, author, isbn} = texts
  const files = useAttachments(mostFiles, kept)
  const upload = useHolderState(files)
  useEffect(() => form.change({files: keptFiles(upload)}), [upload])

  async function save() {
    if (!title.trim()) return showFieldRequiredWarning(t('Name'))
    const hindrance = hindranceOf(upload)
    if (hindrance) return showAppSnackbar(t(hindrance), 'warning')
    const known = {...opened, attachment_file_ids: opened.files.map(({fileId}) => fileId)}
    const changes = changedFields(known, {...texts, attachment_file_ids: uploadedFileIds(upload)})
    if (!book) {
      const added = {subject_id: subjectId, ...changes, title: title.trim()}
      await form.add(() => subjects.createSubjectBook(added))
    } else if (changes) await subjects.updateSubjectBook({id: book.id, ...changes}, book)
    onClose()
  }

  return (
    <FormSheet
      form={form}
      title={t(book ? 'Edit Book' : 'Add Book')}
      onSave={save}
      isReady={!isBusy(upload)}
      onCancel={onClose}
    >
      <TextField
        label={t('Name')}
        isRequired
        icon={bookBookmarkIcon}
        value={title}
        onChange={title => form.change({title})}
        autoFocus={!book}
      />
      <TextField label={t('Author')} value={author} onChange={author => form.change({author})} />
      <TextField label="ISBN" value={isbn} onChange={isbn => form.change({isbn})} />
      <Button
        look="plain"
        isFlush
        icon={paperclipIcon}
        label={t('book.attachments')}
        isDisabled={files.room < 1}
        onPress={() => void pickComposerAttachments(page, files)}
      />
      <ComposerAttachmentStrip attachments={files} />
    </FormSheet>
  )
}

const filesOf = (book: SubjectBookItem | undefined): readonly ExistingAttachment[] =>
  (book?.attachments ?? []).map(({file_id, file}) => ({
    fileId: file_id,
    name: file?.filename ?? '',
    mimeType: file?.mime_type ?? '',
    inGallery: false,
  }))
