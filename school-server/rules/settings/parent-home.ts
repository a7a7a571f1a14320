import {all, by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {reorder} from '../../service/reorder'
import type {School} from '../../service/School'

/** The modules that every school has, and the notification events that fall silent while one is hidden. */
const builtIn: Readonly<Record<string, readonly string[]>> = {
  SUBJECTS: [],
  BOOKS: [],
  ASSESSMENTS: ['exam.scheduled'],
  ATTENDANCE: ['attendance.absent', 'attendance.absence_threshold'],
  STUDENT_DAY: [],
  TIMETABLE: [],
  GALLERY: [],
  BEHAVIOR: ['behavior.created', 'behavior.negative'],
  NOTES_SKILLS: [],
  MARKS: ['grade.entered', 'reportcard.published'],
  FEES: [],
  EMERGENCY_CONTACTS: [],
  HOME_LOCATION: [],
  STUDENT_INFO: [],
  SCHOOL_INFO: [],
  WEEK_SUMMARY: [],
  ACHIEVEMENTS: [],
  EVENTS: [],
  HOME_POSITIVES: [],
  CHALLENGES: [],
}

export const rules: Rules = {
  queries: {
    parentHomeModuleList: ({school}) => all(modulesOf(school)),
  },

  mutations: {
    parentHomeModuleUpdate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {ParentHomeModuleItem: modules, SchoolPostType, File} = call.school
      const {label, icon_key, icon_file_id, clear_icon, clear_label, ...rest} = input
      const module = modules.get(input.key)
      const postType = SchoolPostType.find(module.custom_post_type_id)
      if (icon_file_id) File.get(icon_file_id)
      const newIcon = icon_key || icon_file_id || clear_icon
      return modules.change(module, {
        ...rest,
        // The module of a post type that is switched off stays hidden.
        visible: postType?.is_active === false ? false : input.visible,
        label: clear_label
          ? (postType?.name ?? null)
          : label
            ? {ar: label.ar, en: label.en ?? null}
            : undefined,
        ...(newIcon && {icon_key: icon_key ?? null, icon_file_id: icon_file_id ?? null}),
      })
    },

    parentHomeModuleReorder(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      return all(reorder(call.school.ParentHomeModuleItem, modulesOf(call.school), input.ordered_keys))
    },
  },

  fromTheStart({ParentHomeModuleItem}) {
    for (const [index, [key, event_keys]] of Object.entries(builtIn).entries()) {
      const values = {id: key, key, event_keys, sort_order: index + 1, visible: key !== 'WEEK_SUMMARY'}
      ParentHomeModuleItem.add({kind: 'BUILT_IN', ...values})
    }
  },
}

const modulesOf = ({ParentHomeModuleItem}: School) => [...ParentHomeModuleItem.all].sort(by('sort_order'))
