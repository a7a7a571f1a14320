import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {LinkedStudentsCubit} from '#/features/students/LinkedStudentsCubit'
import {ChoiceField} from '#/school/students/ChoiceField'
import {
  describeParent,
  noRelationship,
  relationshipErrorText,
  resolveRelationshipText,
} from '#/school/students/parentRelationship'
import {classNameOf, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {showStudentPickerSheet} from '#/school/students/showStudentPickerSheet'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** Lets the user find one more child of a parent, and choose the relationship. */
export async function linkChild(
  page: PageScope,
  parentUserId: string,
  linkedUserIds: ReadonlySet<string>,
): Promise<void> {
  const student = await showStudentPickerSheet(page, {excludedUserIds: linkedUserIds})
  if (!student) return
  await openSheet(page, close => (
    <LinkChildrenDialog parentUserId={parentUserId} student={student} onClose={close} />
  ))
}

interface LinkChildrenDialogProps {
  parentUserId: string
  student: StudentSummary
  onClose: () => void
}

function LinkChildrenDialog({parentUserId, student, onClose}: LinkChildrenDialogProps) {
  const texts = useTexts()
  const {t} = texts
  const linked = useHolder(LinkedStudentsCubit)
  const {parentLinks} = useHolderState(linked)
  const opened = {choice: noRelationship, is_primary: false}
  const form = useForm(['child-link', `${parentUserId} ${student.id}`], opened, {
    isNew: true,
    ...useShownList(linked, 'parentLinks'),
    describe: link => describeParent(link, texts),
  })
  const {choice, is_primary} = form.fields
  const relationship = resolveRelationshipText(choice.relationship, choice.otherText)
  const {errors, submit} = useFieldErrors({relationship})
  useLoad(() => linked.loadStudentParentLinks(student.user_id))
  const save = async () => {
    const wrong = relationshipErrorText(choice)
    const isSaved = await submit({relationship: wrong && t(wrong)}, () =>
      form.add(() =>
        linked.assignParent({
          parent_user_id: parentUserId,
          student_user_id: student.user_id,
          relationship,
          is_primary,
        }),
      ),
    )
    if (isSaved) onClose()
  }
  return (
    <FormSheet form={form} title={studentDisplayName(student)} onSave={save} onCancel={onClose}>
      <Text tone="muted">{classNameOf(student)}</Text>
      <ChoiceField
        value={choice}
        onChange={choice => form.change({choice})}
        others={parentLinks}
        error={errors.relationship}
      />
      <SwitchRow
        title={t('Primary Contact')}
        value={is_primary}
        onChange={is_primary => form.change({is_primary})}
      />
    </FormSheet>
  )
}
