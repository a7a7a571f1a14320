import {type Account, Accounts, accountOf, type Session} from './Accounts'
import {Clock} from './Clock'
import {EventStreams} from './EventStreams'
import {Faults} from './Faults'
import {FileStore} from './FileStore'
import type {AnnouncedFile} from './fileEndpoints'
import {HttpError} from './http'
import {OneTimeCodes} from './OneTimeCodes'
import type {AllRules} from './Rules'
import {createSchool, type School} from './School'
import {SignedAddresses} from './SignedAddresses'
import type {User} from './schema.generated'

/** All schools, and what they share: accounts, files, the clock. */
export class Service {
  readonly clock = new Clock()
  readonly accounts = new Accounts(this.clock)
  readonly codes = new OneTimeCodes(this.clock)
  readonly streams = new EventStreams()
  readonly faults = new Faults()
  readonly files = new FileStore()
  readonly addresses = new SignedAddresses(this.clock)
  /** Files whose bytes may still come. A school gets a file once the program has confirmed it. */
  readonly announcedFiles = new Map<string, AnnouncedFile & {readonly school: School}>()
  readonly schools: School[] = []
  /** Programs with an older version must update. */
  minimumVersion = '1.0.0'
  private readonly lastNumbers = new Map<string, number>()
  private readonly timer = setInterval(() => this.letTimePass(), 5000).unref()

  constructor(readonly rules: AllRules) {}

  /** Ids are unique over all schools, so that an id never finds another school's record. */
  newId(type: string): string {
    const number = (this.lastNumbers.get(type) ?? 0) + 1
    this.lastNumbers.set(type, number)
    return `${type.toLowerCase()}-${number}`
  }

  addSchool(): School {
    const school = createSchool(this, this.rules.computed)
    this.schools.push(school)
    return school
  }

  schoolOf(user: User): School {
    return this.schools.find(school => school.settings.id === user.school_id)!
  }

  /** The account's users, one in each of its schools. */
  usersOf(account: Account): readonly User[] {
    return this.schools.flatMap(({User}) => User.all.filter(user => user.auth === account))
  }

  endSessions(sessions: readonly Session[]) {
    this.accounts.endSessions(sessions)
    for (const {id} of sessions) this.streams.end(id)
  }

  /** Signs the account out on all devices, which get no more push messages. */
  logOutAll(account: Account) {
    this.endSessions(this.accounts.sessionsOf(account))
    for (const user of this.usersOf(account)) this.schoolOf(user).PushToken.removeWhere({user_id: user.id})
  }

  /** Keeps the account's sessions, so that its next request is told why it is refused. */
  deactivate(account: Account) {
    account.deactivated_at = this.clock.instant()
    for (const {id} of this.accounts.sessionsOf(account)) this.streams.end(id)
  }

  /** Takes a user out of a school. With its last user the account ends, and its phone number is free again. */
  removeUser(user: User) {
    this.schoolOf(user).User.remove(user)
    const account = accountOf(user)
    if (!account) return
    const [other] = this.usersOf(account)
    if (account.activeUser === user) account.activeUser = other ?? null
    if (other) return
    Object.assign(account, {phone: null, email: null})
    this.endSessions(this.accounts.sessionsOf(account))
  }

  /** Does what only parents, the clock or the school's office can do. */
  async control(name: string, given: object = {}): Promise<unknown> {
    const {controls} = this.rules
    if (!controls[name]) throw new HttpError(404, `The controls are ${Object.keys(controls).join(', ')}`)
    return (await controls[name](this, given)) ?? {}
  }

  /** Does what is due by now, such as sending the posts that were written for this hour. */
  letTimePass() {
    for (const school of this.schools) for (const act of this.rules.asTimePasses) act(school)
  }

  close() {
    clearInterval(this.timer)
    this.streams.close()
    this.files.close()
  }
}
