import {afterAll, beforeAll, expect, test} from 'vitest'
import {SchoolSettingsBloc} from '#/features/school-settings/SchoolSettingsBloc'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {type SchoolServer, startSchoolServer} from '../../../school-server/SchoolServer'

let server: SchoolServer

beforeAll(async () => {
  server = await startSchoolServer()
  settings.apiUrl = server.url
  await service(SessionBloc).signIn('0911000001', 'school-demo')
})
afterAll(() => server.close())

test('what is emptied is empty on the server and in the session, and all else stays as it is', async () => {
  const school = new SchoolSettingsBloc()
  await school.loadSettings()
  const before = school.state.settings!
  const emptied = {
    phone: null,
    logo_file_id: null,
    weekend_days: null,
    attendance_open_minutes: null,
    bus_max_speed_kmh: null,
    bus_parent_map_radius_meters: null,
  }
  await school.saveSettings(emptied)
  expect(service(SessionCubit).state.weekendDays).toEqual([])
  await school.loadSettings()
  const {updated_at} = school.state.settings!
  expect(school.state.settings).toEqual({...before, ...emptied, updated_at})
})
