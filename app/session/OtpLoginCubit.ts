import {mayHaveArrived, RateLimitedException} from '#/session/AppException'
import type {SessionBloc} from '#/session/SessionBloc'
import {fetchSession} from '#/shell/fetchSession'
import {StateHolder} from '#/state/StateHolder'

interface LoginFormState {
  readonly step: 'phone' | 'code'
  /** The number that the code is sent to. */
  readonly phone: string
  readonly isSending: boolean
  /** From when on another code may be asked for. */
  readonly resendAt: number
  /** The code that was sent can no longer be used. */
  readonly codeBlocked: boolean
  /** Why no code is sent any more, today or this month. */
  readonly limitMessage: string | undefined
}

/** The two steps of signing in with a code that is sent to the phone. */
export class OtpLoginCubit extends StateHolder<LoginFormState> {
  /** Changes when the user turns away from the number that a request is for. */
  #visit = 0
  /** The number that a code was sent to last; or may have been, where the answer was lost. */
  #sentTo: string | undefined

  constructor(private readonly session: () => Promise<Pick<SessionBloc, 'requestOtp'>> = fetchSession) {
    super({
      step: 'phone',
      phone: '',
      isSending: false,
      resendAt: 0,
      codeBlocked: false,
      limitMessage: undefined,
    })
  }

  /** True once the code is on its way; rejects when the server sends none. */
  async requestCode(phone: string): Promise<boolean> {
    if (this.state.isSending) return false
    const visit = this.#visit
    this.emit({isSending: true, phone, limitMessage: undefined})
    try {
      const {resend_after} = await (await this.session()).requestOtp(phone)
      this.#sentTo = phone
      if (visit !== this.#visit) return false
      this.emit({step: 'code', isSending: false, codeBlocked: false, resendAt: inSeconds(resend_after)})
      return true
    } catch (error) {
      if (mayHaveArrived(error)) {
        this.#sentTo = phone
        this.emit({codeBlocked: false})
      }
      if (visit !== this.#visit) return false
      this.emit({isSending: false, ...limitOf(error)})
      // A code can be entered, even where the server refuses another one as too soon: then one was sent before, perhaps
      // before the program was started anew.
      const isSent = phone === this.#sentTo || !this.state.limitMessage
      if (error instanceof RateLimitedException && isSent) this.emit({step: 'code'})
      throw error
    }
  }

  backToPhone(): void {
    this.#visit++
    this.emit({step: 'phone', isSending: false})
  }

  /** `code` is the server's word for why the one-time code did not sign in. */
  onVerifyFailure(code: string | undefined): void {
    if (code === 'OTP_MAX_ATTEMPTS' || code === 'OTP_EXPIRED') this.emit({codeBlocked: true})
  }
}

const inSeconds = (seconds: number) => Date.now() + seconds * 1000

function limitOf(error: unknown): Partial<LoginFormState> {
  if (!(error instanceof RateLimitedException)) return {}
  const isUsedUp = error.code === 'OTP_LIMIT_DAILY' || error.code === 'OTP_LIMIT_MONTHLY'
  return isUsedUp ? {limitMessage: error.message} : {resendAt: inSeconds(error.retryAfterSeconds ?? 60)}
}
