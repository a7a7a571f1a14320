import {GraphQLError} from 'graphql'

export type Language = 'ar' | 'en'
export type Words = Readonly<Record<Language, string>>

/** One entry of `extensions.errors`: the wrong field, a message, and the code that names the reason. */
interface Detail {
  readonly code?: string | undefined
  readonly field?: string
  readonly words?: Words
  readonly retryAfterSeconds?: number | undefined
}

const statusOf = {
  BAD_USER_INPUT: 400,
  VALIDATION_ERROR: 400,
  UNAUTHENTICATED: 401,
  FORBIDDEN: 403,
  FEATURE_NOT_ENABLED: 403,
  NOT_FOUND: 404,
  CONFLICT: 409,
  TOO_MANY_REQUESTS: 429,
  INTERNAL_SERVER_ERROR: 500,
  NOT_BUILT_YET: 501,
}

export type RefusalCode = keyof typeof statusOf

/** Turns a request down, with a reason in the caller's language. */
export class Refusal extends Error {
  constructor(
    readonly code: RefusalCode,
    readonly words: Words,
    readonly details: readonly Detail[] = [],
  ) {
    super(words.en)
  }

  get status(): number {
    return statusOf[this.code]
  }

  toGraphQL(language: Language, path?: GraphQLError['path']): GraphQLError {
    const errors = this.details.map(({code, field, words, retryAfterSeconds}) => ({
      code: code ?? this.code,
      field: field ?? 'unknown',
      message: (words ?? this.words)[language],
      ...(retryAfterSeconds === undefined ? {} : {retry_after_seconds: retryAfterSeconds}),
    }))
    const extensions = {code: this.code, status: this.status, ...(errors.length > 0 && {errors})}
    return new GraphQLError(this.words[language], {path: path ?? null, extensions})
  }
}

export const signInNeeded = () =>
  new Refusal('UNAUTHENTICATED', {ar: 'يرجى تسجيل الدخول', en: 'Please sign in'}, [
    {code: 'TOKEN_INVALID', field: 'auth'},
  ])

export const accountDeactivated = () =>
  new Refusal('FORBIDDEN', {ar: 'تم تعطيل هذا الحساب', en: 'This account has been deactivated'}, [
    {code: 'ACCOUNT_DEACTIVATED', field: 'auth'},
  ])

export const forbidden = (words: Words = {ar: 'ليست لديك صلاحية لهذا الإجراء', en: 'You may not do this'}) =>
  new Refusal('FORBIDDEN', words)

export const notFound = (words: Words = {ar: 'العنصر غير موجود', en: 'This item does not exist'}) =>
  new Refusal('NOT_FOUND', words)

/** The code tells the program the reason. */
export const conflict = (words: Words, code?: string) =>
  new Refusal('CONFLICT', words, code === undefined ? [] : [{code}])

export const invalid = (field: string, words: Words, code?: string) =>
  new Refusal('VALIDATION_ERROR', words, [code === undefined ? {field} : {field, code}])

/** Refuses an empty text; returns the others without the spaces around them. */
export function filled(field: string, text: string | null | undefined): string {
  const trimmed = text?.trim()
  if (!trimmed) throw invalid(field, {ar: 'هذا الحقل مطلوب', en: 'This field is required'})
  return trimmed
}

/** `filled` for an update, where an absent text stays as it was. */
export const filledIfGiven = (field: string, text: string | null | undefined) =>
  text === undefined || text === null ? undefined : filled(field, text)

export const notBuiltYet = (operation: string) =>
  new Refusal('NOT_BUILT_YET', {
    ar: `العملية ${operation} غير متوفرة بعد في خدمة التطوير`,
    en: `${operation} is not built yet in the development service`,
  })
