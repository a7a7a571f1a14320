import {StudentPostsRepository} from '#/features/behavior/StudentPostsRepository'
import {ChallengeRepository} from '#/features/challenges/ChallengeRepository'
import type {StudentBusTrip} from '#/school/students/records'
import {StudentsRepository} from '#/school/students/StudentsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentExtrasState {
  readonly behaviorPosts: number | undefined
  readonly challenges: number | undefined
  readonly busTrips: readonly StudentBusTrip[]
}

/** The parts that a profile shows when they are loaded, and can do without. */
export class StudentExtrasCubit extends LoadingHolder<StudentExtrasState> {
  constructor(
    private readonly repository = service(StudentsRepository),
    private readonly posts = service(StudentPostsRepository),
    private readonly challenges = service(ChallengeRepository),
  ) {
    super({behaviorPosts: undefined, challenges: undefined, busTrips: []})
  }

  countBehaviorPosts(studentUserId: string) {
    const load = async () => (await this.posts.loadStudentBehaviorCounts(studentUserId)).total
    return this.load('behaviorPosts', load)
  }

  countChallenges(studentUserId: string) {
    const load = async () => (await this.challenges.loadStudentChallengeProgress(studentUserId)).length
    return this.load('challenges', load)
  }

  loadBusTrips(studentId: string) {
    return this.load('busTrips', () => this.repository.getStudentBusTrips(studentId))
  }
}
