import type {SchoolFields} from '#/school/school-settings/fragments.generated'
import * as operations from '#/school/school-settings/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {service} from '#/shell/service'

/** How the school is set up. */
export type SchoolSettingsModel = SchoolFields

/** An absent setting stays as it is; null empties it. */
export type SchoolSettingsChanges = Omit<operations.SchoolSettingsUpdateInput, `clear_${string}`>

/** The school's settings on the server. */
export class SchoolSettingsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  fetchSchoolSettings() {
    return this.api.runGraphQLQuery(operations.schoolSettings)
  }

  updateSchoolSettings(changes: SchoolSettingsChanges) {
    return this.api.runGraphQLMutation(operations.schoolSettingsUpdate, {input: updateInputOf(changes)})
  }
}

/** The server empties these by a flag of their own. */
const clearFlags: {readonly [field: string]: keyof operations.SchoolSettingsUpdateInput} = {
  logo_file_id: 'clear_logo',
  weekend_days: 'clear_weekend_days',
  bus_max_speed_kmh: 'clear_bus_max_speed',
  bus_parent_map_radius_meters: 'clear_bus_parent_map_radius',
}

function updateInputOf(changes: SchoolSettingsChanges): operations.SchoolSettingsUpdateInput {
  const entries = Object.entries(changes).map(([field, value]) =>
    value === null && clearFlags[field] ? [clearFlags[field], true] : [field, value],
  )
  return Object.fromEntries(entries)
}
