import type {StudentBusTrip} from '#/features/students/records'
import {StudentsRepository} from '#/features/students/StudentsRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentExtrasState {
  readonly behaviorPosts: number | undefined
  readonly challenges: number | undefined
  readonly busTrips: readonly StudentBusTrip[]
}

/** What a profile shows when it is there, and does without when it cannot be had. */
export class StudentExtrasCubit extends LoadingHolder<StudentExtrasState> {
  constructor(private readonly repository = service(StudentsRepository)) {
    super({behaviorPosts: undefined, challenges: undefined, busTrips: []})
  }

  countBehaviorPosts(studentUserId: string) {
    return this.load('behaviorPosts', () => this.repository.countBehaviorPosts(studentUserId))
  }

  countChallenges(studentUserId: string) {
    return this.load('challenges', () => this.repository.countChallenges(studentUserId))
  }

  loadBusTrips(studentId: string) {
    return this.load('busTrips', () => this.repository.getStudentBusTrips(studentId))
  }
}
