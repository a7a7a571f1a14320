import {type Account, matchesPassword} from '../../service/Accounts'
import type {Call} from '../../service/Call'
import type {CodeLimit} from '../../service/OneTimeCodes'
import type {Rules} from '../../service/Rules'
import {accountDeactivated, notFound, Refusal} from '../../service/refusals'
import type {Service} from '../../service/Service'
import type {SignIn, User} from '../../service/schema.generated'

export const rules: Rules = {
  queries: {
    userMine: ({account}) => account.activeUser,

    authMembershipsMine: ({account, service}) =>
      service.usersOf(account).map(user => ({
        user_id: user.id,
        role: user.role,
        status: user.status,
        is_school_owner: user.is_school_owner,
        school: service.schoolOf(user).settings,
      })),

    authSessionsMine: ({account, service}) => service.accounts.sessionsOf(account),
  },

  mutations: {
    authOtpRequest: ({service}, {input}) => service.codes.send(input.phone),

    authOtpLogin(call, {input}) {
      const account = call.service.accounts.withPhone(input.phone)
      call.service.codes.use(input.phone, input.code)
      if (!account) throw unknownAccount()
      account.is_phone_verified = true
      return signIn(call, account)
    },

    authLogin(call, {input}) {
      const {accounts} = call.service
      const account = input.email ? accounts.withEmail(input.email) : accounts.withPhone(input.phone ?? '')
      if (!account?.password || !matchesPassword(input.password, account.password)) throw unknownAccount()
      return signIn(call, account)
    },

    authLogout({service, session}) {
      service.endSessions([session])
      return true
    },

    authLogoutAll({service, account}) {
      service.logOutAll(account)
      return true
    },

    authActiveMembershipSwitch({service, account}, {user_id}) {
      const user = service.usersOf(account).find(({id}) => id === user_id)
      if (!user) throw notFound()
      account.activeUser = user
      return user
    },

    contentRulesAccept({service, account}) {
      account.content_rules_accepted_at ??= service.clock.instant()
      return true
    },

    userDeactivate({service, account}) {
      const owned = service.usersOf(account).some(user => user.is_school_owner)
      if (owned) throw ownerStays()
      service.deactivate(account)
      return true
    },
  },

  controls: {
    reachCodeLimit: ({codes}, {phone, limit}: {phone: string; limit: CodeLimit}) =>
      codes.reachLimit(phone, limit),

    expireSessions: (service, {phone}: {phone: string}) =>
      service.endSessions(service.accounts.sessionsOf(accountWith(service, phone))),

    deactivate: (service, {phone}: {phone: string}) => service.deactivate(accountWith(service, phone)),

    setStatus(service, {phone, status}: {phone: string; status: User['status']}) {
      const user = accountWith(service, phone).activeUser!
      service.schoolOf(user).User.change(user, {status})
    },
  },
}

function signIn({service, device}: Call, account: Account): SignIn {
  if (account.deactivated_at) throw accountDeactivated()
  const session = service.accounts.startSession(account, device)
  return {access_token: session.token, auth: account, user: account.activeUser}
}

function accountWith({accounts}: Service, phone: string): Account {
  const account = accounts.withPhone(phone)
  if (!account) throw notFound()
  return account
}

const unknownAccount = () =>
  new Refusal(
    'BAD_USER_INPUT',
    {
      ar: 'لا يوجد حساب بهذه البيانات. تحقق من الرقم أو البريد وكلمة المرور.',
      en: 'No account matches. Check the phone number or email address and the password.',
    },
    [{code: 'INVALID_CREDENTIALS'}],
  )

const ownerStays = () =>
  new Refusal('CONFLICT', {
    ar: 'لا يمكن حذف حساب مالك المدرسة. انقل الملكية أولاً.',
    en: 'The account of a school’s owner cannot be deleted. Hand over the school first.',
  })
