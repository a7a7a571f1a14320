import {beforeEach, expect, test, vi} from 'vitest'
import {NotificationSettingsBloc} from '#/features/notifications/NotificationSettingsBloc'
import type {NotificationsRepository} from '#/school/notifications/NotificationsRepository'
import {StateHolder} from '#/state/StateHolder'

type Preference = {category: string; push_enabled: boolean}

const told = vi.fn()

beforeEach(() => {
  told.mockClear()
  StateHolder.onChangeFailed = told
})

/** A server that stores settings, and refuses those of categories that begin with an X. */
async function openSettings(start: {readonly [category: string]: boolean}) {
  const kept: Record<string, boolean> = {...start}
  const sent: string[] = []
  const repository = {
    listNotificationPreferences: async () =>
      Object.entries(kept).map(([category, push_enabled]) => ({
        category,
        push_enabled,
        in_app_enabled: true,
      })),
    async updateNotificationPreference({category, push_enabled}: Preference) {
      sent.push(`${category} ${push_enabled}`)
      // The first request takes longer than the one that follows it.
      await new Promise(resolve => setTimeout(resolve, 20 / sent.length))
      if (category.startsWith('X')) throw new Error('Refused')
      kept[category] = push_enabled
    },
    updateQuietHours: () => Promise.reject(new Error('No connection')),
  }
  const settings = new NotificationSettingsBloc(repository as unknown as NotificationsRepository)
  await settings.loadNotificationPreferences()
  const shown = () =>
    Object.fromEntries(settings.state.preferences.map(({category, push_enabled}) => [category, push_enabled]))
  return {settings, sent, kept, shown}
}

test('all at once: only what differs is sent, and what is refused goes back alone', async () => {
  const {settings, sent, shown} = await openSettings({BUS: true, FEES: false, XRAY: false})
  const saving = settings.setAllNotificationPreferences(true)
  expect(shown()).toEqual({BUS: true, FEES: true, XRAY: true})
  await saving
  expect(sent).toEqual(['FEES true', 'XRAY true'])
  expect(shown()).toEqual({BUS: true, FEES: true, XRAY: false})
  expect(told).toHaveBeenCalledTimes(1)
})

test('of two quick taps the last one holds, also on the server; each refusal is explained anew', async () => {
  const {settings, kept, shown} = await openSettings({BUS: true, XRAY: false})
  await Promise.all([false, true].map(isOn => settings.updateNotificationPreference('BUS', isOn)))
  expect([kept.BUS, shown().BUS]).toEqual([true, true])
  for (const time of [1, 2]) {
    await settings.updateNotificationPreference('XRAY' as 'BUS', true)
    expect(told).toHaveBeenCalledTimes(time)
  }
})

test('quiet hours that could not be saved are not shown as set', async () => {
  const {settings} = await openSettings({})
  const saving = settings.updateQuietHours(22, 7)
  expect(settings.state.quietHours).toEqual({start_hour: 22, end_hour: 7})
  await saving
  expect(settings.state.quietHours).toEqual({start_hour: null, end_hour: null})
})
