import {type Account, accountOf, scramble} from '../../service/Accounts'
import type {Call} from '../../service/Call'
import {conflict, invalid} from '../../service/refusals'
import type {Role, User} from '../../service/schema.generated'
import {normalPhone} from '../../service/text'

export interface ContactData {
  readonly phone?: string | null | undefined
  readonly email?: string | null | undefined
  readonly password?: string | null | undefined
}

/** Names the wrong field: `parents.0.phone` rather than `phone` for a student's parent. */
type FieldNames = (field: string) => string

const plainNames: FieldNames = field => field

/** Returns the phone number in its usual form; refuses a wrong one, and one of another account. */
function checkPhone({service}: Call, phone: string, owner?: Account | null, nameOf = plainNames): string {
  const number = normalPhone(phone)
  if (!/^09\d{8}$/.test(number)) throw invalid(nameOf('phone'), wrongPhone)
  const other = service.accounts.withPhone(number)
  if (other && other !== owner) throw invalid(nameOf('phone'), takenPhone, 'PHONE_TAKEN')
  return number
}

function checkEmail({service}: Call, email: string, owner: Account | null, nameOf: FieldNames): string {
  const address = email.trim().toLowerCase()
  if (!/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(address)) throw invalid(nameOf('email'), wrongEmail)
  const other = service.accounts.withEmail(address)
  if (other && other !== owner) throw invalid(nameOf('email'), takenEmail, 'EMAIL_TAKEN')
  return address
}

/** Checks a new account's data at once; the returned function adds the account. */
function accountFrom(call: Call, {phone, email, password}: ContactData, nameOf = plainNames): () => Account {
  const account = {
    phone: phone ? checkPhone(call, phone, null, nameOf) : null,
    email: email ? checkEmail(call, email, null, nameOf) : null,
    password: password ? scramble(password) : null,
  }
  return () => call.service.accounts.add(account)
}

/** Parents who come to work here, and staff whose children come, keep their account. */
export function accountFor(call: Call, role: Role, contact: ContactData, nameOf = plainNames): () => Account {
  const known = contact.phone ? call.service.accounts.withPhone(contact.phone) : undefined
  const users = call.school.User.all.filter(({auth}) => auth && auth === known)
  const isParent = users.some(user => user.role === 'PARENT')
  const isStaff = users.some(user => worksHere(user.role))
  const joins = role === 'PARENT' ? isStaff && !isParent : worksHere(role) && isParent && !isStaff
  return known && joins ? () => known : accountFrom(call, contact, nameOf)
}

const worksHere = (role: Role) => role !== 'PARENT' && role !== 'STUDENT'

/** Changes a user's phone number and email address. Undefined keeps the old one; null or an empty text removes it. */
export function changeContactData(call: Call, user: User, {phone, email}: ContactData) {
  const {User} = call.school
  const account = accountOf(user)
  if (!account) {
    if (phone || email) User.change(user, {auth: accountFor(call, user.role, {phone, email})()})
    return
  }
  const next = {
    phone: phone ? checkPhone(call, phone, account) : phone === undefined ? account.phone : null,
    email: email ? checkEmail(call, email, account, plainNames) : email === undefined ? account.email : null,
  }
  if (!next.phone && !next.email) throw conflict(unreachable)
  if (next.phone !== account.phone) account.is_phone_verified = false
  if (next.email !== account.email) account.is_email_verified = false
  Object.assign(account, next)
}

const wrongPhone = {ar: 'رقم الهاتف غير صحيح', en: 'This is no phone number'}
const takenPhone = {ar: 'رقم الهاتف مستخدم لحساب آخر', en: 'Another account has this phone number'}
const wrongEmail = {ar: 'البريد الإلكتروني غير صحيح', en: 'This is no email address'}
const takenEmail = {ar: 'البريد الإلكتروني مستخدم لحساب آخر', en: 'Another account has this email address'}
const unreachable = {
  ar: 'يحتاج الحساب إلى رقم هاتف أو بريد إلكتروني',
  en: 'The account needs a phone number or an email address',
}
