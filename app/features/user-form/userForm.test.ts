import {describe, expect, test} from 'vitest'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {checkUserForm} from '#/features/user-form/checkUserForm'
import {
  addableFees,
  addFee,
  changeFeeAmounts,
  chooseGrade,
  feeTotals,
  toggleFee,
} from '#/features/user-form/fees'
import {
  addParentDraft,
  changeParentDraft,
  changeParentName,
  chooseRelationship,
  removeParentDraft,
} from '#/features/user-form/parentDrafts'
import {
  fillFormFromStudentProfile,
  fillFormFromUser,
  newStudentOf,
  studentChangesOf,
  userChangesOf,
} from '#/features/user-form/requests'
import {
  emptyUserForm,
  ownField,
  type ParentLinkDraft,
  type UserFormState,
} from '#/features/user-form/UserFormState'
import type {StudentSummary} from '#/school/students/records'
import type {SchoolUserRecord} from '#/school/users/records'

const form = (changes: Partial<UserFormState> = {}): UserFormState => ({
  ...emptyUserForm,
  userType: 'TEACHER',
  first_name: 'رنا',
  last_name: 'النجار',
  phone: '0912345678',
  ...changes,
})

/** A new student with these parents, each added and changed as the user does it. */
function withParents(...parents: Partial<ParentLinkDraft>[]): UserFormState {
  let student = form({userType: 'STUDENT', phone: ''})
  for (const {relationship, ...typed} of parents) {
    student = {...student, ...addParentDraft(student)}
    const last = () => student.parentDrafts.at(-1)!
    if (relationship) student = {...student, ...chooseRelationship(student, last(), relationship)}
    if (typed.first_name) student = {...student, ...changeParentName(student, last(), typed)}
    student = {...student, ...changeParentDraft(student, last(), typed)}
  }
  return student
}

const father = {relationship: 'Father', first_name: 'مازن', phone: '0933 111-222'} as const

test.each<[string, UserFormState, string | undefined]>([
  ['no kind of person', form({userType: undefined}), 'userType'],
  ['a name of blanks', form({first_name: '  ', last_name: ''}), 'first_name'],
  ['a member of staff without a phone', form({phone: ''}), 'phone'],
  ['a phone in Arabic digits, with blanks', form({phone: ' ٠٩١٢ ٣٤٥-٦٧٨ '}), undefined],
  ['an e-mail without a dot', form({email: 'rana@school'}), 'email'],
  ['an e-mail with blanks around it', form({email: ' rana@school.example '}), undefined],
  ['a password of any length for staff', form({password: '1'}), undefined],
  ['a student who needs no phone', form({userType: 'STUDENT', phone: ''}), undefined],
  ['a parent without a relationship', withParents({}), 'parents.0.relationship'],
  ['a relationship of blanks', withParents(father, {relationship: 'Other'}), 'parents.1.relationship'],
  ['nobody chosen', withParents({relationship: 'Guardian', linksExisting: true}), 'parents.0.parent_user_id'],
  ['a father without a name', withParents({...father, first_name: ''}), 'parents.0.first_name'],
  ['a parent without a phone', withParents({...father, phone: ''}), 'parents.0.phone'],
  [
    'two parents with one number',
    withParents(father, {relationship: 'Mother', first_name: 'هدى', phone: '٠٩٣٣ ١١١ ٢٢٢'}),
    'parents.1.phone',
  ],
  ['a parent’s short password', withParents({...father, password: ' 1234567 '}), 'parents.0.password'],
  ['a father with all he needs', withParents(father), undefined],
])('a form with %s stops at %s', (_, filled, field) => {
  expect(checkUserForm(filled, {isNew: true})?.field).toBe(field)
})

test.each([
  ['another name', {last_name: 'النجار'}, undefined],
  ['a wrong number', {phone: '0811'}, 'phone'],
])('who has no phone number and gets %s', (_, changes, field) => {
  const filled = form({phone: '', ...changes})
  expect(checkUserForm(filled, {isNew: false, changes})?.field).toBe(field)
})

describe('the parents of a new student', () => {
  test('a father has one name, wherever it is typed', () => {
    let student = withParents(father)
    expect(student.father_first_name).toBe('مازن')
    student = {...student, father_first_name: 'مأمون'}
    const sent = newStudentOf(student, {hasBuses: false, feeTypes: undefined})
    expect(sent).toMatchObject({
      father_first_name: 'مأمون',
      parents: [{first_name: 'مأمون', last_name: 'النجار', phone: '0933111222', relationship: 'Father'}],
    })
  })

  test('a name that the record has already is not lost to the entry', () => {
    const guardian = {
      ...withParents({relationship: 'Guardian', first_name: 'سعاد'}),
      mother_first_name: 'هدى',
    }
    const mother = {...guardian, ...chooseRelationship(guardian, guardian.parentDrafts[0]!, 'Mother')}
    expect(mother).toMatchObject({mother_first_name: 'هدى', parentDrafts: [{isNameFromRecord: true}]})
    const again = {...mother, ...chooseRelationship(mother, mother.parentDrafts[0]!, 'Guardian')}
    expect(again.parentDrafts[0]).toMatchObject({first_name: 'سعاد'})
  })

  test('a father who is corrected to the mother takes the name along, and leaves that of the record', () => {
    const correct = (student: UserFormState, to: 'Mother' | 'Father') => ({
      ...student,
      ...chooseRelationship(student, student.parentDrafts[0]!, to),
    })
    const typedHere = correct(withParents({relationship: 'Father', first_name: 'منى'}), 'Mother')
    expect(typedHere).toMatchObject({father_first_name: '', mother_first_name: 'منى'})
    expect(correct(typedHere, 'Father')).toMatchObject({father_first_name: 'منى', mother_first_name: ''})
    const typedAbove = {...withParents({relationship: 'Father'}), father_first_name: 'مازن'}
    expect(correct(typedAbove, 'Mother')).toMatchObject({father_first_name: 'مازن', mother_first_name: ''})
  })

  test('one of them is called first', () => {
    let student = withParents({...father, is_primary: true}, {relationship: 'Guardian', is_primary: true})
    expect(student.parentDrafts.map(({is_primary}) => is_primary)).toEqual([false, true])
    student = {...student, ...removeParentDraft(student, student.parentDrafts[0]!)}
    expect(student.parentDrafts).toHaveLength(1)
  })

  test('somebody whom the school knows is sent by the id alone', () => {
    const chosenParent = {id: 'user-7'} as SchoolUserRecord
    const student = withParents({
      relationship: 'Other',
      otherRelationship: ' خال ',
      linksExisting: true,
      chosenParent,
    })
    expect(newStudentOf(student, {hasBuses: false, feeTypes: undefined}).parents).toEqual([
      {parent_user_id: 'user-7', relationship: 'خال', is_primary: false},
    ])
  })
})

describe('the fees of a new student', () => {
  const fee = (id: string, grade_id: string | null, more: Partial<TuitionTemplateInfo> = {}) =>
    ({
      id,
      grade_id,
      total_amount: 0.3,
      is_default: false,
      is_bus: false,
      subject: null,
      ...more,
    }) as TuitionTemplateInfo
  const feeTypes = [
    fee('usual', 'first', {is_default: true}),
    fee('books', 'first'),
    fee('second', 'second', {is_default: true}),
    fee('bus', null, {is_bus: true, is_default: true}),
    fee('trip', null),
    fee('physics', null, {subject: {id: 'physics', name: 'الفيزياء', __typename: 'Subject'}}),
  ]
  const [usual, books, , , trip] = feeTypes as [
    TuitionTemplateInfo,
    TuitionTemplateInfo,
    TuitionTemplateInfo,
    TuitionTemplateInfo,
    TuitionTemplateInfo,
  ]
  const student = form({userType: 'STUDENT', grade: {id: 'first', name: 'الأول'}})
  const sent = (filled: UserFormState) =>
    newStudentOf(filled, {hasBuses: true, feeTypes}).tuition_selections?.map(one => one.template_id)

  test('the grade’s usual ones are there by themselves, until another grade is chosen', () => {
    expect(sent(student)).toEqual(['usual'])
    const ticked = {...student, ...toggleFee(student, books)}
    const added = {...ticked, ...addFee(ticked, trip)}
    expect(sent(added)).toEqual(['usual', 'books', 'trip'])
    const moved = {...added, ...chooseGrade(added, {id: 'second', name: 'الثاني'})}
    expect(sent(moved)).toEqual(['second', 'trip'])
    expect(sent({...moved, ...toggleFee(moved, trip)})).toEqual(['second'])
    expect(sent({...moved, ...chooseGrade(moved, undefined)})).toEqual(['trip'])
  })

  test('those of subjects are offered where subjects are paid for one by one', () => {
    const ids = (isPerSubject: boolean) => addableFees(student, feeTypes, isPerSubject).map(({id}) => id)
    expect(ids(false)).toEqual(['trip'])
    expect(ids(true)).toEqual(['trip', 'physics'])
  })

  test.each([
    ['', '', {net: 0.3, remaining: 0.3}, undefined],
    ['٠٫١', '0.2', {net: 0.2, remaining: 0}, undefined],
    ['0.4', '', {net: undefined, remaining: undefined}, 'fees.usual'],
    ['0.1', '0.21', {net: undefined, remaining: undefined}, 'fees.usual'],
    ['-1', '', {net: undefined, remaining: undefined}, 'fees.usual'],
    ['much', '', {net: undefined, remaining: undefined}, 'fees.usual'],
  ])('a discount of %j and a first payment of %j of 0.3', (discount, firstPayment, totals, field) => {
    const filled = {...student, ...changeFeeAmounts(student, usual, {discount, firstPayment})}
    expect(feeTotals(filled, feeTypes)).toEqual({count: 1, ...totals})
    expect(checkUserForm(filled, {isNew: true, feeTypes})?.field).toBe(field)
  })
})

describe('somebody whom the school knows', () => {
  const user = {
    id: 'user-1',
    role: 'TEACHER',
    first_name: 'رنا',
    last_name: null,
    avatar_file_id: 'photo',
    auth: {phone: '+963912345678', email: 'rana@school.example'},
  } as SchoolUserRecord
  const opened = fillFormFromUser(user)

  test.each<[string, Partial<UserFormState>, object | undefined]>([
    ['nothing', {first_name: 'رنا '}, undefined],
    ['the phone', {phone: '٠٩٣٣ ١١١ ٢٢٢'}, {phone: '0933111222'}],
    ['an e-mail that is taken away', {email: ''}, {email: ''}],
    ['a photo that is taken away', {avatar_file_id: undefined}, {clear_avatar: true}],
    ['another photo', {avatar_file_id: 'new'}, {avatar_file_id: 'new'}],
  ])('of an account, %s is sent', (_, changes, sent) => {
    const input = userChangesOf('user-1', opened, {...opened, ...changes})
    expect(input && JSON.parse(JSON.stringify(input))).toEqual(sent && {user_id: 'user-1', ...sent})
  })

  test('of a student, what was emptied is emptied, and the school’s other fields stay', () => {
    const student = fillFormFromStudentProfile({
      user: {first_name: 'نور', last_name: 'العلي', avatar_file_id: null},
      date_of_birth: '2015-03-01',
      nationality: 'سوري',
      custom_fields: [
        {field_id: 'birthplace', value: 'حمص'},
        {field_id: 'vaccine', value: '2020-01-01'},
      ],
    } as unknown as StudentSummary)
    expect(studentChangesOf('student-1', student, student)).toBeUndefined()
    const changed = {...student, nationality: '', date_of_birth: '', [ownField('vaccine')]: ''}
    expect(studentChangesOf('student-1', student, changed)).toEqual({
      id: 'student-1',
      nationality: '',
      date_of_birth: null,
      custom_fields: [{field_id: 'vaccine', value: null}],
    })
  })

  test('what somebody else has written at one of the school’s own fields meanwhile is not sent back', () => {
    const reloaded = {...emptyUserForm, [ownField('birthplace')]: 'حماة'}
    const shown = {...reloaded, [ownField('vaccine')]: '2020-01-01'}
    expect(studentChangesOf('student-1', reloaded, shown)).toEqual({
      id: 'student-1',
      custom_fields: [{field_id: 'vaccine', value: '2020-01-01'}],
    })
  })
})
