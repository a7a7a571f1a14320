import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {useFeedback} from '#/components/floating/useFeedback'
import {isolatedText} from '#/components/format/isolatedText'
import {HeaderCard} from '#/components/HeaderCard'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {RowText} from '#/components/RowText'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {openSubjectBookForm} from '#/features/subjects/openSubjectBookForm'
import {bookBookmarkIcon} from '#/icons/bookBookmarkIcon'
import {booksIcon} from '#/icons/booksIcon'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {plusIcon} from '#/icons/plusIcon'
import {AttachmentsSection} from '#/school/files/AttachmentsSection'
import {attachmentItem} from '#/school/files/attachmentItem'
import {type SubjectBookItem, SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad, usePage} from '#/state/useHolder'

type Subject = Pages['/supervisor/subjects/books']

/** A subject's books with their files. */
export function SubjectBooksScreen({extra: subject}: ScreenProps<Subject>) {
  const {t} = useTexts()
  const page = usePage()
  const subjects = useHolder(SubjectsBloc)
  const mayAdd = hasPermission(useSession(), 'SUBJECT_CREATE')
  useFeedback(subjects)
  useLoad(() => subjects.loadSubjectBooks(subject.id))
  return (
    <Screen
      title={`${subject.name} - ${t('Books')}`}
      action={
        mayAdd && (
          <Button
            icon={plusIcon}
            label={t('Add Book')}
            onPress={() => void openSubjectBookForm(page, subject.id)}
          />
        )
      }
    >
      <HolderList
        holder={subjects}
        part="books"
        rowHeight={96}
        intro={
          <View style={{paddingBottom: space.medium}}>
            <HeaderCard icon={booksIcon} title={t('Books & References')} />
          </View>
        }
        empty={{icon: booksIcon, message: t('No books added yet')}}
        row={book => <SubjectBookCard book={book} />}
      />
    </Screen>
  )
}

function SubjectBookCard({book}: {book: SubjectBookItem}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const subjects = useHolder(SubjectsBloc)
  const mayChange = hasPermission(useSession(), 'SUBJECT_CREATE')
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: book.title,
      message: t('Are you sure you want to delete this book?'),
    })
    if (isSure) void subjects.deleteSubjectBook(book.id)
  }
  return (
    <SurfaceCard padding={space.medium} style={stacked.medium}>
      <View style={beside.medium}>
        <IconTile icon={bookBookmarkIcon} />
        <RowText
          gap={space.hair}
          end={
            book.attachments.length > 0 ? (
              <StatusChip
                icon={paperclipIcon}
                label={String(book.attachments.length)}
                color={colors.brand}
                isDense
              />
            ) : null
          }
        >
          <Text weight="medium">{book.title}</Text>
          {book.author ? (
            <Text variant="label" weight="regular" tone="muted">
              {book.author}
            </Text>
          ) : null}
          {book.isbn ? (
            <Text variant="caption" tone="muted">
              {isolatedText(book.isbn)}
            </Text>
          ) : null}
        </RowText>
        <EditDeleteMenu
          onEdit={mayChange && (() => void openSubjectBookForm(page, book.subject_id, book))}
          onDelete={mayChange && remove}
        />
      </View>
      <AttachmentsSection attachments={book.attachments.map(attachmentItem)} />
    </SurfaceCard>
  )
}
