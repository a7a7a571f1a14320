import {Button} from '#/components/Button'
import {EntryCard} from '#/components/EntryCard'
import {ErrorNotice} from '#/components/ErrorNotice'
import {SectionHeader} from '#/components/SectionHeader'
import {Spinner} from '#/components/Spinner'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {confirmUnlinking} from '#/features/students/confirmUnlinking'
import {type LinkedStudentInfo, LinkedStudentsCubit} from '#/features/students/LinkedStudentsCubit'
import {linkChild} from '#/features/students/linkChild'
import {ParentLinkChips} from '#/features/students/ParentLinkChips'
import {studentIcon} from '#/icons/studentIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {classNameOf, studentDisplayName} from '#/school/students/records'
import {useReturn} from '#/shell/router/shown'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

interface ParentChildrenSectionProps {
  parentUserId: string
  canEdit: boolean
}

/** A parent's children at the school; each change is saved at once. */
export function ParentChildrenSection({parentUserId, canEdit}: ParentChildrenSectionProps) {
  const {t} = useTexts()
  const page = usePage()
  const linked = useHolder(LinkedStudentsCubit)
  const {linkedStudents} = useHolderState(linked)
  const {status, error, reload} = useLoads(linked, 'linkedStudents')
  useLoad(() => linked.loadLinkedStudents(parentUserId), [parentUserId])
  useReturn(() => linked.reload('linkedStudents'))

  const remove = async ({id, student}: LinkedStudentInfo) => {
    if (await confirmUnlinking(page, studentDisplayName(student)))
      await saveOnce('parent-link-remove', id, () => linked.removeParentLink(id))
  }
  const add = () => linkChild(page, parentUserId, new Set(linkedStudents.map(({student}) => student.user_id)))
  const isLoaded = useHolderState(linked, () => linked.has('linkedStudents'))
  return (
    <SectionHeader title={t('Children')}>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {!isLoaded && status === 'loading' ? <Spinner size={24} /> : null}
      {isLoaded && linkedStudents.length === 0 ? <Text tone="muted">—</Text> : null}
      {linkedStudents.map(entry => (
        <EntryCard
          key={entry.id}
          icon={studentIcon}
          title={studentDisplayName(entry.student)}
          detail={classNameOf(entry.student)}
          removeLabel={t('parent.action.removeLink')}
          onRemove={canEdit ? () => remove(entry) : undefined}
        >
          <ParentLinkChips link={entry.link} />
        </EntryCard>
      ))}
      {canEdit && isLoaded ? (
        <Button isWide look="tinted" icon={userPlusIcon} label={t('Link student')} onPress={add} />
      ) : null}
    </SectionHeader>
  )
}
