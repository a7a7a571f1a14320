/*
 * Checks both directions of the settings form: which changes reach the server, and which problem
 * is reported first. Each case starts from the same stored settings, turns them into a form and
 * lays the typed fields over it.
 */
import {expect, test} from 'vitest'
import {
  changesIn,
  problemIn,
  type TransportSettingsForm,
  transportSettingsForm,
} from '#/features/transport-settings/transportSettingsForm'
import type {SchoolSettingsModel} from '#/school/school-settings/SchoolSettingsRepository'

/**
 * Alerts at 0.5 km without a time, and a limit of 70 km/h; the cast allows leaving out fields that
 * the form doesn't read.
 */
const settings = {
  latitude: 33.5,
  longitude: 36.2,
  bus_notify_mode: 'AUTO',
  bus_auto_notify_km: 0.5,
  bus_auto_notify_minutes: null,
  parent_bus_map_enabled: true,
  bus_parent_map_radius_meters: null,
  bus_hide_after_boarding: false,
  bus_max_speed_kmh: 70,
  bus_overspeed_min_seconds: 20,
  bus_overspeed_reset_seconds: 60,
} as SchoolSettingsModel

const on = (text: string) => ({isOn: true, text})
const off = {isOn: false, text: ''}

// Each case holds its name, the stored settings that differ, the typed fields and the expected
// changes. Undefined means that there is nothing to save.
test.for<[string, Partial<SchoolSettingsModel>, Partial<TransportSettingsForm>, object | undefined]>([
  ['nothing was touched', {}, {}, undefined],
  [
    'a school without thresholds keeps its mode',
    {bus_auto_notify_km: null},
    {hidesAfterBoarding: true},
    {bus_hide_after_boarding: true},
  ],
  ['metres become kilometres', {}, {distance: on('٧٠٠')}, {bus_auto_notify_km: 0.7}],
  [
    'without alerts staff tell the parents',
    {},
    {distance: off},
    {bus_notify_mode: 'MANUAL', bus_auto_notify_km: null},
  ],
  [
    'buses that decide for themselves go on doing so',
    {bus_notify_mode: 'PER_BUS'},
    {time: on('5')},
    {bus_auto_notify_minutes: 5},
  ],
  ['no speed limit', {}, {speed: {isOn: false, text: '70'}, minSeconds: '99'}, {bus_max_speed_kmh: null}],
])('%s', ([, given, typed, changes]) => {
  // The same stored settings build the form and serve as the comparison, so a difference can come
  // from the typed fields alone.
  const present = {...settings, ...given}
  expect(changesIn({...transportSettingsForm(present), ...typed}, present)).toEqual(changes)
})

// The cases sit at the edges of the ranges: a radius of 99 fails and 100 passes, and 601 seconds
// is one too many. The last one shows that empty seconds don't matter without a speed limit.
test.for<[Partial<TransportSettingsForm>, string | undefined]>([
  [{}, undefined],
  [{distance: on('')}, 'school.busNotify.thresholdRequired'],
  [{time: on('0')}, 'school.busNotify.thresholdRequired'],
  [{radius: on('99')}, 'school.busMapRadius.min'],
  [{radius: on('100'), speed: on('20'), minSeconds: '5', resetSeconds: '600'}, undefined],
  [{speed: on('201')}, 'transportSettings.overspeed.limitRange'],
  [{minSeconds: '4'}, 'transportSettings.overspeed.minRange'],
  [{resetSeconds: '601'}, 'transportSettings.overspeed.resetRange'],
  [{speed: {isOn: false, text: ''}, resetSeconds: ''}, undefined],
])('%j is told: %s', ([typed, problem]) => {
  expect(problemIn({...transportSettingsForm(settings), ...typed})).toBe(problem)
})
