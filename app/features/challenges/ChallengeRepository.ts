import * as operations from '#/features/challenges/operations.generated'
import type {ChallengePointEntry, ChallengeRosterModel} from '#/features/challenges/records'
import {makeOrFind} from '#/session/changeOrLook'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

/** The points that students collect in challenges, on the server. */
export class ChallengeRepository {
  constructor(
    private readonly api = service(GraphQLApiEndpoint),
    private readonly session = service(SessionCubit),
  ) {}

  async loadChallengeRoster(announcement_id: string): Promise<ChallengeRosterModel> {
    const {rows, max_points, is_active} = await this.api.runGraphQLQuery(operations.challengeRoster, {
      announcement_id,
    })
    return {items: rows, total: rows.length, maxPoints: max_points, isActive: is_active}
  }

  /**
   * Gives a student one more point than the `known` ones. A child must not get two for one: when the answer is lost,
   * the points tell whether this one is among them, and whether the browser has repeated it.
   */
  async addChallengePoint(
    input: operations.ChallengePointAddInput,
    known: number,
  ): Promise<ChallengePointEntry> {
    const {announcement_id, student_user_id, note} = input
    const isThis = (point: ChallengePointEntry) =>
      point.awarded_by?.id === this.session.state.user?.id && (point.note ?? undefined) === note
    const findNew = async () => {
      const points = await this.loadStudentPointsInChallenge(announcement_id, student_user_id)
      return newestFirst(points)
        .slice(0, Math.max(0, points.length - known))
        .filter(isThis)
    }
    const add = () => this.api.runGraphQLMutation(operations.challengePointAdd, {input})
    const point = await makeOrFind(add, async () => (await findNew())[0])
    const [, repeated] = await findNew().catch(() => [])
    if (repeated) await this.deleteChallengePoint(repeated.id).catch(() => {})
    return point
  }

  deleteChallengePoint(id: string) {
    return this.api.runGraphQLMutation(operations.challengePointDelete, {id})
  }

  /** None when the challenge is not among the student's own. */
  async loadStudentPointsInChallenge(
    announcementId: string,
    student_user_id: string,
  ): Promise<readonly ChallengePointEntry[]> {
    const challenges = await this.api.runGraphQLQuery(operations.challengeStudentPoints, {student_user_id})
    return challenges.find(({announcement}) => announcement.id === announcementId)?.points ?? []
  }

  loadStudentChallengeProgress(student_user_id: string) {
    return this.api.runGraphQLQuery(operations.challengeStudentProgress, {student_user_id})
  }
}

const newestFirst = (points: readonly ChallengePointEntry[]) =>
  [...points].sort((one, other) => Date.parse(other.awarded_at) - Date.parse(one.awarded_at))
