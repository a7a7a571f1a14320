import type {Clock} from './Clock'
import {Refusal, type Words} from './refusals'
import {normalPhone, westernDigits} from './text'

const theCode = '123456'
const codeSeconds = 5 * 60
const resendSeconds = 30
const wrongCodesAllowed = 5
const limits = [
  {code: 'OTP_LIMIT_DAILY', seconds: 24 * 60 * 60, codes: 10},
  {code: 'OTP_LIMIT_MONTHLY', seconds: 30 * 24 * 60 * 60, codes: 60},
] as const

export type CodeLimit = (typeof limits)[number]['code']

interface SentCode {
  readonly expiresAt: string
  readonly resendAt: string
  wrongCodes: number
}

/** The codes sent by SMS. There is no SMS here: the code is always the same, and printed. */
export class OneTimeCodes {
  private readonly current = new Map<string, SentCode>()
  private readonly sentAt = new Map<string, string[]>()

  constructor(private readonly clock: Clock) {}

  send(givenPhone: string) {
    const phone = normalPhone(givenPhone)
    const sentAt = this.sentAt.get(phone) ?? []
    for (const {code, seconds, codes} of limits) {
      const since = this.clock.inSeconds(-seconds)
      if (sentAt.filter(instant => instant > since).length >= codes) throw tooMany(limitWords[code], code)
    }
    const resendAt = this.current.get(phone)?.resendAt ?? ''
    const secondsLeft = Math.ceil((Date.parse(resendAt) - this.clock.now().getTime()) / 1000)
    if (secondsLeft > 0) throw tooMany(tooSoon, 'OTP_TOO_SOON', secondsLeft)

    this.sentAt.set(phone, [...sentAt, this.clock.instant()])
    this.current.set(phone, {
      expiresAt: this.clock.inSeconds(codeSeconds),
      resendAt: this.clock.inSeconds(resendSeconds),
      wrongCodes: 0,
    })
    console.log(`SMS to ${phone}: your code is ${theCode}`)
    return {expires_in: codeSeconds, resend_after: resendSeconds, debug_code: null}
  }

  /** Accepts the right code once. */
  use(givenPhone: string, code: string) {
    const phone = normalPhone(givenPhone)
    const sent = this.current.get(phone)
    if (!sent || sent.expiresAt <= this.clock.instant()) throw wrongCode('OTP_EXPIRED')
    if (sent.wrongCodes >= wrongCodesAllowed) throw wrongCode('OTP_MAX_ATTEMPTS')
    if (westernDigits(code) !== theCode) {
      sent.wrongCodes += 1
      throw wrongCode(sent.wrongCodes < wrongCodesAllowed ? 'OTP_INVALID' : 'OTP_MAX_ATTEMPTS')
    }
    this.current.delete(phone)
    this.sentAt.delete(phone)
  }

  /** Lets a test begin where the phone number has been sent all the codes that this limit allows. */
  reachLimit(phone: string, reached: CodeLimit) {
    const {codes, seconds} = limits.find(({code}) => code === reached)!
    const sentAt = this.clock.inSeconds(60 - seconds)
    this.sentAt.set(normalPhone(phone), Array(codes).fill(sentAt))
  }
}

const limitWords: Record<CodeLimit, Words> = {
  OTP_LIMIT_DAILY: {
    ar: 'وصلت إلى الحد اليومي لرموز التحقق. حاول غداً أو ادخل بكلمة المرور.',
    en: 'You have reached the daily limit of verification codes. Try tomorrow, or sign in with your password.',
  },
  OTP_LIMIT_MONTHLY: {
    ar: 'وصلت إلى الحد الشهري لرموز التحقق. ادخل بكلمة المرور أو راجع إدارة المدرسة.',
    en: 'You have reached the monthly limit of verification codes. Sign in with your password, or ask your school.',
  },
}

const tooSoon: Words = {
  ar: 'أرسلنا رمزاً قبل قليل. انتظر لحظة قبل طلب رمز جديد.',
  en: 'We have just sent a code. Wait a moment before you ask for another.',
}

const wrongCodeWords = {
  OTP_INVALID: {ar: 'رمز التحقق غير صحيح', en: 'This code is not right'},
  OTP_EXPIRED: {ar: 'انتهت صلاحية الرمز. اطلب رمزاً جديداً.', en: 'This code has expired. Ask for a new one.'},
  OTP_MAX_ATTEMPTS: {
    ar: 'محاولات كثيرة خاطئة. اطلب رمزاً جديداً.',
    en: 'Too many wrong codes. Ask for a new one.',
  },
}

const wrongCode = (code: keyof typeof wrongCodeWords) =>
  new Refusal('BAD_USER_INPUT', wrongCodeWords[code], [{code}])

const tooMany = (words: Words, code: string, retryAfterSeconds?: number) =>
  new Refusal('TOO_MANY_REQUESTS', words, [{code, retryAfterSeconds}])
