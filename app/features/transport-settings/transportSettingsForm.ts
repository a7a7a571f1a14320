/*
 * Translates between the stored settings and the texts typed on the page. transportSettingsForm
 * fills the fields, problemIn checks them, and changesIn turns them back into a patch for the
 * server. Call problemIn before sending what changesIn returns, because changesIn doesn't check
 * ranges. Distances are typed in metres but stored in kilometres.
 */
import {changedFields} from '#/components/changedFields'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {pointOrNone} from '#/components/map/mapFeatures'
import type {MapPoint} from '#/platform/map/MapPoint'
import type {
  SchoolSettingsChanges,
  SchoolSettingsModel,
} from '#/school/school-settings/SchoolSettingsRepository'
import type {TextKey} from '#/shell/texts/Texts'

/** A limit with a switch; its text stays while that is off. */
export interface Limit {
  readonly isOn: boolean
  readonly text: string
}

/** The page's fields, as they are typed. */
export interface TransportSettingsForm {
  readonly schoolPoint: MapPoint | undefined
  /** How long before the bus arrives, in metres and in minutes. */
  readonly distance: Limit
  /**
   * In minutes; fractions such as 2.5 are allowed.
   */
  readonly time: Limit
  /**
   * In km/h, whole numbers from 20 to 200.
   */
  readonly speed: Limit
  /**
   * Checked and saved only while the speed limit is on, like resetSeconds.
   */
  readonly minSeconds: string
  readonly resetSeconds: string
  readonly showsParentMap: boolean
  readonly radius: Limit
  readonly hidesAfterBoarding: boolean
}

/**
 * Fills the speed field of a school without a limit, so that switching it on starts from a valid
 * number.
 */
const usualSpeedLimit = 70

export function transportSettingsForm(settings: SchoolSettingsModel): TransportSettingsForm {
  // In manual mode both alert switches start off, even if thresholds are stored; their numbers
  // still fill the fields.
  const tells = settings.bus_notify_mode !== 'MANUAL'
  // A null value always gives a switch that is off and an empty text, whatever isOn says.
  const limit = (value: number | null, isOn = value !== null): Limit => ({
    isOn: isOn && value !== null,
    text: value === null ? '' : String(value),
  })
  // A stored 0.5 km becomes the text 500; rounding keeps floating-point remainders out of the
  // field.
  const {bus_auto_notify_km: kilometres, bus_max_speed_kmh: speed} = settings
  return {
    schoolPoint: pointOrNone(settings.latitude, settings.longitude),
    distance: limit(kilometres === null ? null : Math.round(kilometres * 1000), tells),
    time: limit(settings.bus_auto_notify_minutes, tells),
    speed: {isOn: speed !== null, text: String(speed ?? usualSpeedLimit)},
    minSeconds: String(settings.bus_overspeed_min_seconds),
    resetSeconds: String(settings.bus_overspeed_reset_seconds),
    showsParentMap: settings.parent_bus_map_enabled,
    radius: limit(settings.bus_parent_map_radius_meters),
    hidesAfterBoarding: settings.bus_hide_after_boarding,
  }
}

/**
 * Null stands for a text that isn't a number, matching how the settings store a missing value.
 */
const numberOf = (text: string) => parseDecimalInput(text) ?? null
const isWithin = (text: string, from: number, to: number) => {
  const value = numberOf(text)
  return value !== null && Number.isInteger(value) && value >= from && value <= to
}

/** The first problem that keeps the form from being saved. */
export function problemIn(form: TransportSettingsForm): TextKey | undefined {
  const {distance, time, radius, speed, minSeconds, resetSeconds} = form
  // Text that can't be read counts as 0, so an empty field, 0 and a negative number are all
  // missing.
  const isMissing = ({isOn, text}: Limit) => isOn && !((numberOf(text) ?? 0) > 0)
  if (isMissing(distance) || isMissing(time)) return 'school.busNotify.thresholdRequired'
  // Rounded the same way as in changesIn: 99.5 passes because it is saved as 100.
  if (radius.isOn && Math.round(numberOf(radius.text) ?? 0) < 100) return 'school.busMapRadius.min'
  // The seconds are hidden without a limit, so a problem there would be one the user can't see.
  if (!speed.isOn) return undefined
  if (!isWithin(speed.text, 20, 200)) return 'transportSettings.overspeed.limitRange'
  if (!isWithin(minSeconds, 5, 120)) return 'transportSettings.overspeed.minRange'
  if (!isWithin(resetSeconds, 15, 600)) return 'transportSettings.overspeed.resetRange'
  return undefined
}

/** The user's changes alone: two people may be at the settings. */
export function changesIn(
  form: TransportSettingsForm,
  settings: SchoolSettingsModel,
): SchoolSettingsChanges | undefined {
  const {schoolPoint, distance, time, speed, radius} = form
  const amountOf = ({isOn, text}: Limit) => (isOn ? numberOf(text) : null)
  const alertMetres = amountOf(distance)
  const before = transportSettingsForm(settings)
  // Both sides are compared as form amounts, so rounding to metres can't look like an edit. While
  // the alerts are untouched the mode is left out too; otherwise an AUTO school without thresholds
  // would turn to MANUAL when some other field is saved.
  const isAlertChanged = amountOf(before.distance) !== alertMetres || amountOf(before.time) !== amountOf(time)
  const radiusMetres = amountOf(radius)
  // Values equal to the stored ones drop out: changing 500 m to 700 m sends 0.7 km but not the
  // unchanged mode. A missing point or a limit that is off adds no coordinates or seconds at all.
  return changedFields(settings, {
    ...(schoolPoint && {latitude: schoolPoint.latitude, longitude: schoolPoint.longitude}),
    ...(isAlertChanged && {
      bus_notify_mode: alertModeOf(form, settings),
      bus_auto_notify_km: alertMetres === null ? null : alertMetres / 1000,
      bus_auto_notify_minutes: amountOf(time),
    }),
    parent_bus_map_enabled: form.showsParentMap,
    bus_parent_map_radius_meters: radiusMetres === null ? null : Math.round(radiusMetres),
    bus_hide_after_boarding: form.hidesAfterBoarding,
    bus_max_speed_kmh: amountOf(speed),
    ...(speed.isOn && {
      bus_overspeed_min_seconds: numberOf(form.minSeconds) ?? settings.bus_overspeed_min_seconds,
      bus_overspeed_reset_seconds: numberOf(form.resetSeconds) ?? settings.bus_overspeed_reset_seconds,
    }),
  }) as SchoolSettingsChanges | undefined
}

/** Where each bus decides for itself this stays so, as long as there is a notice. */
function alertModeOf({distance, time}: TransportSettingsForm, {bus_notify_mode}: SchoolSettingsModel) {
  // Comes first, so that switching off both alerts ends PER_BUS as well.
  if (!distance.isOn && !time.isOn) return 'MANUAL'
  return bus_notify_mode === 'PER_BUS' ? 'PER_BUS' : 'AUTO'
}
