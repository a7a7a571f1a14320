import type {Gender, Role} from '#/api/types.generated'
import type {TypedFeeAmounts} from '#/school/finance/feeAmountsOf'
import type {StudentUpdateInput} from '#/school/students/operations.generated'
import type {ParentRelationship} from '#/school/students/parentRelationship'
import type {TripTemplateRecord} from '#/school/transport/records'
import type {SchoolUserUpdateInput} from '#/school/users/operations.generated'
import type {SchoolUserRecord} from '#/school/users/records'

interface Named {
  readonly id: string
  readonly name: string
}

/** A parent of a student who is being enrolled. */
export interface ParentLinkDraft {
  /** Tells the entries apart while others come and go. */
  readonly key: number
  readonly relationship: ParentRelationship | undefined
  /** The relationship in its user's own words, where "Other" is chosen. */
  readonly otherRelationship: string
  /** Whether the parent has an account already, and needs no new one. */
  readonly linksExisting: boolean
  readonly chosenParent: SchoolUserRecord | undefined
  /** Not for a father or mother: their names are in the student's record. */
  readonly first_name: string
  readonly last_name: string
  readonly phone: string
  readonly email: string
  readonly password: string
  readonly is_primary: boolean
  /** The student's record had this parent's name before the entry was made. */
  readonly isNameFromRecord: boolean
}

/** Subjects that a new teacher will teach in a section. */
export interface PendingClassLink {
  readonly sectionId: string
  readonly sectionLabel: string
  readonly subjectId: string
  readonly subjectLabel: string
}

/** A whole grade or one section for which a new supervisor will be responsible. */
interface PendingScope {
  readonly grade_id?: string | undefined
  readonly section_id?: string | undefined
  readonly label: string
}

/** The user's decision about one fee; without any, a grade's usual fees count. */
export interface FeeChoice extends TypedFeeAmounts {
  readonly isChosen: boolean
}

/** The text fields of a change, without those that have an input of another kind, or none. */
type TextsOf<Change, Others> = {
  readonly [Name in Exclude<keyof Change, Others> as string extends NonNullable<Change[Name]>
    ? Name
    : never]: string
}

/**
 * The text fields of a student's record, empty. Each field here is kept, read from the record, and sent where it was
 * changed. One that joins the schema does not compile until it stands here; `StudentSections` has its input.
 */
const emptyStudentTexts: TextsOf<
  StudentUpdateInput,
  'id' | 'avatar_file_id' | 'date_of_birth' | 'student_number' | 'grade_id' | 'section_id'
> = {
  father_first_name: '',
  mother_first_name: '',
  mother_last_name: '',
  custom_id: '',
  nationality: '',
  blood_type: '',
  address: '',
  building: '',
  medical_notes: '',
}

/** The text fields of an account, in the same way. */
const emptyUserTexts: TextsOf<SchoolUserUpdateInput, 'user_id' | 'avatar_file_id' | 'phone' | 'email'> = {
  first_name: '',
  last_name: '',
}

const textsBy =
  <Empty extends object>(empty: Empty) =>
  <Text>(textOf: (name: keyof Empty) => Text) =>
    Object.fromEntries(Object.keys(empty).map(name => [name, textOf(name as keyof Empty)])) as {
      readonly [_ in keyof Empty]: Text
    }

/** An object with the value of `textOf` for each field. */
export const studentTextsBy = textsBy(emptyStudentTexts)
export const userTextsBy = textsBy(emptyUserTexts)

type Texts = typeof emptyUserTexts & typeof emptyStudentTexts

/**
 * The values of the school's own fields. Each is a key of its own, so that a colleague's change of another one stays.
 */
interface OwnFields {
  readonly [field: `own ${string}`]: string | undefined
}

export const ownField = (fieldId: string) => `own ${fieldId}` as const

/** The school's own fields that a form holds, by their ids. */
export const ownFieldsOf = (form: OwnFields): readonly (readonly [fieldId: string, value: string])[] =>
  Object.entries(form).flatMap(([name, value]) =>
    name.startsWith('own ') && value !== undefined ? [[name.slice(4), value]] : [],
  )

/**
 * All fields of a person's form. The six kinds of people share it, so that no text is lost when another kind is chosen.
 * Fields that are sent as they are have the server's names, under which its refusals arrive too.
 */
export interface UserFormState extends Texts, OwnFields {
  readonly userType: Role | undefined
  readonly avatar_file_id: string | undefined
  readonly phone: string
  readonly email: string
  readonly password: string
  readonly pendingClassLinks: readonly PendingClassLink[]
  readonly pendingScopes: readonly PendingScope[]

  readonly date_of_birth: string
  readonly gender: Gender | undefined

  /** Undefined for the whole year. */
  readonly enrollment_term_id: string | undefined
  readonly enrollment_date: string
  readonly grade: Named | undefined
  readonly section: Named | undefined
  readonly busSubscription: boolean
  readonly bus: Named | undefined
  readonly trip: TripTemplateRecord | undefined
  readonly feeChoices: {readonly [feeTypeId: string]: FeeChoice}
  /** Fees beside those of the grade, in the order in which they were added. */
  readonly extraFeeTypeIds: readonly string[]
  readonly parentDrafts: readonly ParentLinkDraft[]
}

export const emptyUserForm: UserFormState = {
  userType: undefined,
  avatar_file_id: undefined,
  ...emptyUserTexts,
  ...emptyStudentTexts,
  phone: '',
  email: '',
  password: '',
  pendingClassLinks: [],
  pendingScopes: [],
  date_of_birth: '',
  gender: undefined,
  enrollment_term_id: undefined,
  enrollment_date: '',
  grade: undefined,
  section: undefined,
  busSubscription: false,
  bus: undefined,
  trip: undefined,
  feeChoices: {},
  extraFeeTypeIds: [],
  parentDrafts: [],
}
