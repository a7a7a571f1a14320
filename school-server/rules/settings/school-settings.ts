import {addPhoto} from '../../sample/addPhoto'
import type {Rules} from '../../service/Rules'
import {filledIfGiven, invalid} from '../../service/refusals'

export const rules: Rules = {
  queries: {
    schoolSettings: ({school}) => school.settings,
  },

  mutations: {
    schoolSettingsUpdate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      checkTimeZone(input.timezone)
      if (input.weekend_days?.some(day => day < 0 || day > 6)) throw invalid('weekend_days', noSuchDay)
      if (input.logo_file_id) school.File.get(input.logo_file_id)
      return school.School.change(school.settings, {
        ...input,
        name: filledIfGiven('name', input.name),
        ...(input.clear_logo && {logo_file_id: null}),
        ...(input.clear_weekend_days && {weekend_days: null}),
        ...(input.clear_bus_max_speed && {bus_max_speed_kmh: null}),
        ...(input.clear_bus_parent_map_radius && {bus_parent_map_radius_meters: null}),
      })
    },
  },

  controls: {
    /** In an institute students learn single subjects, and pay for each of them. */
    becomeInstitute({schools}) {
      for (const {School, settings} of schools) School.change(settings, {school_type: 'INSTITUTE'})
    },
  },

  sample({full}) {
    full.School.change(full.settings, {
      email: 'office@school.example',
      phone: '0112345678',
      address: 'دمشق، المزة، شارع الياسمين 12',
      logo_file_id: addPhoto(full, 950, [256, 256]),
    })
  },
}

function checkTimeZone(timeZone: string | null | undefined) {
  try {
    if (timeZone) new Intl.DateTimeFormat('en', {timeZone})
  } catch {
    throw invalid('timezone', {ar: 'المنطقة الزمنية غير معروفة', en: 'This time zone is not known'})
  }
}

const noSuchDay = {ar: 'أيام العطلة من 0 (الأحد) إلى 6', en: 'Weekend days go from 0 (Sunday) to 6'}
