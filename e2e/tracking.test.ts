import {demoPassword} from '../school-server/sample/demoAccounts'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

test.use({locale: 'en', permissions: ['geolocation'], geolocation: {latitude: 33.5, longitude: 36.3}})

test('the way of a bus reaches the school, whatever the network does and also after a reload', async ({
  page,
  signIn,
  school,
  context,
}) => {
  await signIn('0911000004')
  await page.clock.install()
  // Positions and the school's answers have their time from the machine, whose clock cannot be moved.
  await page.addInitScript(() => {
    Object.defineProperty(GeolocationPosition.prototype, 'timestamp', {get: () => Date.now()})
    const {get} = Headers.prototype
    Headers.prototype.get = function (name) {
      return name.toLowerCase() === 'date' ? new Date().toUTCString() : get.call(this, name)
    }
  })
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  await page.getByRole('button', {name: 'Start Trip'}).click()
  await page.getByRole('button', {name: 'Confirm the bus location and start the trip'}).click()
  await expect(page.getByRole('button', {name: 'End Trip'})).toBeVisible()

  const office = await TestClient.signIn(school, '0911000001')
  const {busTripList} = await office.ask('{busTripList(input: {filter: {status: ACTIVE}}) {items {id}}}')
  const pass = async (seconds: number) => {
    await school.control('moveClock', {seconds})
    await page.clock.fastForward(seconds * 1000)
  }
  /** The places that the school knows, each half a kilometre from the last. */
  const track = async () => {
    const {busLocationList} = await office.ask(
      'query ($input: BusLocationListInput!) {busLocationList(input: $input) {items {latitude}}}',
      {input: {filter: {trip_id: busTripList.items[0].id}, limit: 100}},
    )
    const places = busLocationList.items.map((point: {latitude: number}) =>
      Math.round((point.latitude - 33.5) * 200),
    )
    return [...new Set(places)]
  }
  /** The points that the device still keeps for the school. */
  const kept = () =>
    page.evaluate(
      () => JSON.parse(localStorage.getItem('driver_gps_queue') ?? '{"points": []}').points.length,
    )
  const drive = async (place: number, unsent = 1) => {
    await pass(15)
    await context.setGeolocation({latitude: 33.5 + place / 200, longitude: 36.3})
    await expect.poll(kept).toBe(unsent)
  }
  const arrive = async (...places: number[]) => {
    await pass(10)
    await expect.poll(track).toEqual(places)
  }
  await arrive(0)
  await drive(1)
  await arrive(0, 1)

  await context.setOffline(true)
  await drive(2)
  await pass(60)
  await drive(3, 2)
  await context.setOffline(false)
  await page.reload()
  await expect(page.getByRole('button', {name: 'End Trip'})).toBeVisible()
  await arrive(0, 1, 2, 3)

  // His session may end on the way; a driver who signs out himself is warned.
  await context.setOffline(true)
  await drive(4)
  await pass(15)
  await drive(5, 2)
  await school.control('expireSessions', {phone: '0911000004'})
  await context.setOffline(false)
  await pass(10)
  await page.getByRole('button', {name: 'Sign in with password'}).click()
  await page.getByTestId('login-email').fill('0911000004')
  await page.getByTestId('login-password').fill(demoPassword)
  await page.getByTestId('login-password').press('Enter')
  await expect(page.getByRole('button', {name: 'End Trip'})).toBeVisible()
  await arrive(0, 1, 2, 3, 4, 5)
  await page.getByRole('button', {name: 'Back'}).click()
  await page.getByRole('button', {name: 'Menu', exact: true}).click()
  await page.getByRole('button', {name: 'Logout'}).click()
  await expect(page.getByText(/nobody will see where the bus is/)).toBeVisible()
  await page.getByRole('button', {name: 'Cancel'}).click()

  // Points that are still on the device go out before the trip ends.
  await page.goto('/supervisor/transport-trip')
  await expect(page.getByRole('button', {name: 'End Trip'})).toBeVisible()
  // His phone takes the last place once more: it has to be sent before the next ones are counted.
  await expect.poll(kept).toBe(1)
  await arrive(0, 1, 2, 3, 4, 5)
  await expect.poll(kept).toBe(0)
  await drive(6)
  await page.getByRole('button', {name: 'End Trip'}).click()
  await page.getByRole('button', {name: 'End Trip'}).last().click()
  await expect(page.getByRole('button', {name: 'Start Trip'})).toBeVisible()
  expect(await track()).toEqual([0, 1, 2, 3, 4, 5, 6])
  expect(await kept()).toBe(0)
})

test('a trip is rehearsed on the map, and left only when that is meant', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 4/}).click()
  await page.getByRole('button', {name: 'Simulation'}).click()
  await page.getByRole('button', {name: 'Next'}).click()
  await page.getByRole('button', {name: 'Start the simulation'}).click()
  await expect(page.getByText(/^Next: /)).toBeVisible()
  const arrival = page.getByText(/^School arrival in /)
  await expect(arrival).toBeVisible()

  await page.goBack()
  await page.getByRole('button', {name: 'Cancel'}).click()
  await expect(arrival).toBeVisible()
  await page.getByRole('button', {name: 'End simulation'}).click()
  await page.getByRole('button', {name: 'End simulation'}).last().click()
  await expect(page.getByRole('button', {name: 'Start Trip'})).toBeVisible()
})
