import {expect, test, vi} from 'vitest'

const phone = vi.hoisted(() => ({
  tell: (_: object) => {},
  runTask: async (_: object) => {},
}))
vi.mock('react-native', () => ({
  AppRegistry: {registerHeadlessTask() {}},
  AppState: {currentState: 'active', addEventListener: () => ({remove() {}})},
  Platform: {OS: 'android', Version: 36},
}))
vi.mock('expo', () => ({
  NativeModule: Object,
  requireOptionalNativeModule: () => ({
    needsSatellites: () => false,
    followSatellites: async () => {},
    keepRunning: async () => {},
    addListener(_: string, listener: typeof phone.tell) {
      phone.tell = listener
    },
  }),
}))
vi.mock('expo-application', () => ({applicationId: 'app'}))
vi.mock('expo-notifications', () => ({AndroidImportance: {}, setNotificationChannelAsync: async () => {}}))
vi.mock('expo-location', () => ({
  Accuracy: {},
  ActivityType: {},
  startLocationUpdatesAsync: async () => {},
  stopLocationUpdatesAsync: async () => {},
}))
vi.mock('expo-task-manager', () => ({
  defineTask(_: string, run: typeof phone.runTask) {
    phone.runTask = run
  },
}))

const place = (latitude: number) => ({coords: {latitude, longitude: 36.3}, timestamp: 0})

test('what the phone’s jobs bring late does not move the bus back', async () => {
  // The phones' file, not that of browsers.
  const {defineSharingTask, share} =
    await vi.importActual<typeof import('#/platform/geolocation/sharingTask')>('./sharingTask.ts')
  vi.useFakeTimers()
  defineSharingTask(async () => true)
  const heard: number[] = []
  const stop = share(
    {title: '', text: '', channelName: ''},
    ({latitude}) => heard.push(latitude),
    () => {},
  )
  await phone.runTask({data: {locations: [place(1)]}})
  phone.tell(place(3))
  await phone.runTask({data: {locations: [place(2)]}})
  // In a tunnel no satellite is seen.
  vi.advanceTimersByTime(30_000)
  await phone.runTask({data: {locations: [place(4)]}})
  expect(heard).toEqual([1, 3, 4])
  stop()
  vi.useRealTimers()
})
