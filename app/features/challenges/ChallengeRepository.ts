import * as operations from '#/features/challenges/operations.generated'
import type {ChallengePointEntry, ChallengeRosterModel} from '#/features/challenges/records'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** The points that students collect in challenges, on the server. */
export class ChallengeRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  async loadChallengeRoster(announcement_id: string): Promise<ChallengeRosterModel> {
    const {rows, max_points, is_active} = await this.api.runGraphQLQuery(operations.challengeRoster, {
      announcement_id,
    })
    return {items: rows, total: rows.length, maxPoints: max_points, isActive: is_active}
  }

  addChallengePoint(input: operations.ChallengePointAddInput): Promise<ChallengePointEntry> {
    return this.api.runGraphQLMutation(operations.challengePointAdd, {input})
  }

  deleteChallengePoint(id: string) {
    return this.api.runGraphQLMutation(operations.challengePointDelete, {id})
  }

  /** Empty when the challenge is not among the student's own. */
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
