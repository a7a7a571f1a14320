/*
 * Reads buses and trips through SchoolApi and assigns students to trips. Lists of buses go through
 * fetchAllPages, so callers get them whole and needn't deal with pages.
 */
import {
  busList,
  busTemplateStudentAssign,
  busTripListLive,
  busTripsOverview,
  busTripTemplateList,
} from '#/features/transport/operations.generated'
import {fetchAllPages} from '#/session/fetchAllPages'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** The school's buses and their trips on the server. */
export class BusRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  listBusesWithTrips() {
    return fetchAllPages(page => this.api.runGraphQLQuery(busTripsOverview, {input: page}))
  }

  /**
   * Adds up the trips of each bus, so buses with 2 and 3 trips give 5. This loads all buses with
   * their trips, not just a number.
   */
  async countTripTemplates(): Promise<number> {
    const buses = await this.listBusesWithTrips()
    return buses.reduce((sum, bus) => sum + bus.trip_templates.length, 0)
  }

  /**
   * The answer's total is what counts, so a single row is requested.
   */
  async countRunningTrips(): Promise<number> {
    const input = {filter: {status: 'ACTIVE'}, limit: 1} as const
    return (await this.api.runGraphQLQuery(busTripListLive, {input})).total
  }

  async listActiveBuses() {
    const filter = {is_active: true}
    return fetchAllPages(page => this.api.runGraphQLQuery(busList, {input: {...page, filter}}))
  }

  listTripTemplates(busId: string) {
    return this.api.runGraphQLQuery(busTripTemplateList, {busId})
  }

  /** Gives a student a place on a trip. */
  assignStudent(template_id: string, student_user_id: string) {
    const input = {template_id, student_user_id}
    return this.api.runGraphQLMutation(busTemplateStudentAssign, {input})
  }
}
