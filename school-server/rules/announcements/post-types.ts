import {all, by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven} from '../../service/refusals'
import {reorder} from '../../service/reorder'
import type {School} from '../../service/School'
import type {LocalizedText, LocalizedTextInput, SchoolPostType} from '../../service/schema.generated'

const mostTypes = 5

export const rules: Rules = {
  computed: {
    SchoolPostType: {
      subtypes: ({id}, {SchoolPostSubtype}) =>
        [...SchoolPostSubtype.where({post_type_id: id})].sort(by('sort_order')),
    },
  },

  queries: {
    postTypeSettingList: ({school}) => all(school.PostTypeSetting.all),

    schoolPostTypeList({school}, {input}) {
      const types = [...school.SchoolPostType.all].sort(by('sort_order'))
      return all(input?.include_inactive ? types : types.filter(({is_active}) => is_active))
    },
  },

  mutations: {
    postTypeSettingUpdate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {PostTypeSetting} = call.school
      const [setting] = PostTypeSetting.where({type: input.type})
      const audience = input.audience ?? undefined
      return setting
        ? PostTypeSetting.change(setting, {...input, audience})
        : PostTypeSetting.add({...input, audience: audience ?? 'ALL'})
    },

    schoolPostTypeCreate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const {SchoolPostType, SchoolPostSubtype} = school
      if (SchoolPostType.size >= mostTypes) {
        throw conflict({
          ar: `لا يمكن أن يكون للمدرسة أكثر من ${mostTypes} أنواع خاصة.`,
          en: `A school can have ${mostTypes} types of its own, and no more.`,
        })
      }
      const {subtypes, ...fields} = input
      const type = SchoolPostType.add({
        ...fields,
        name: nameFrom(input.name),
        show_as_parent_module: input.show_as_parent_module ?? false,
        sort_order: SchoolPostType.size + 1,
        is_active: true,
      })
      for (const [index, name] of (subtypes ?? []).entries()) {
        const place = {post_type_id: type.id, sort_order: index + 1, is_active: true}
        SchoolPostSubtype.add({...place, name: nameFrom(name)})
      }
      showToParents(school, type)
      return type
    },

    schoolPostTypeUpdate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const {clear_module_icon, module_icon_key, module_icon_file_id, ...fields} = input
      // A type has an icon of the program or one from a file, never both.
      const hasNewIcon = clear_module_icon || module_icon_key || module_icon_file_id
      const type = school.SchoolPostType.change(school.SchoolPostType.get(input.id), {
        ...fields,
        name: input.name ? nameFrom(input.name) : undefined,
        ...(hasNewIcon && {
          module_icon_key: module_icon_key ?? null,
          module_icon_file_id: module_icon_file_id ?? null,
        }),
      })
      showToParents(school, type, input.is_active == null && input.show_as_parent_module == null)
      return type
    },

    schoolPostTypeDelete(call, {id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {SchoolPostType, SchoolPostSubtype, ParentHomeModuleItem, Announcement} = call.school
      const type = SchoolPostType.get(id)
      if (Announcement.count({custom_post_type_id: id}) > 0) {
        throw conflict({
          ar: 'توجد إعلانات من هذا النوع. يمكنك إيقافه بدلاً من حذفه.',
          en: 'There are announcements of this type. You can switch it off instead.',
        })
      }
      const removed = SchoolPostType.remove(type)
      SchoolPostSubtype.removeWhere({post_type_id: id})
      ParentHomeModuleItem.removeWhere({custom_post_type_id: id})
      return removed
    },

    schoolPostTypeReorder(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {SchoolPostType} = call.school
      return all(reorder(SchoolPostType, SchoolPostType.all, input.ordered_ids))
    },

    schoolPostSubtypeCreate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {SchoolPostType, SchoolPostSubtype} = call.school
      const {id: post_type_id, subtypes} = SchoolPostType.get(input.post_type_id)
      const place = {post_type_id, sort_order: subtypes.length + 1, is_active: true}
      return SchoolPostSubtype.add({...input, ...place, name: nameFrom(input.name)})
    },

    schoolPostSubtypeUpdate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {SchoolPostSubtype} = call.school
      const name = input.name ? nameFrom(input.name) : undefined
      return SchoolPostSubtype.change(SchoolPostSubtype.get(input.id), {...input, name})
    },

    schoolPostSubtypeDelete(call, {id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {SchoolPostSubtype} = call.school
      return SchoolPostSubtype.remove(SchoolPostSubtype.get(id))
    },

    schoolPostSubtypeReorder(call, {input: {post_type_id, ordered_ids}}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {SchoolPostType, SchoolPostSubtype} = call.school
      reorder(SchoolPostSubtype, SchoolPostSubtype.where({post_type_id}), ordered_ids)
      return SchoolPostType.get(post_type_id)
    },
  },

  sample({full}) {
    for (const [index, {subtypes, ...type}] of customTypes.entries()) {
      const added = full.SchoolPostType.add({...type, sort_order: index + 1, show_as_parent_module: true})
      for (const [place, name] of subtypes.entries()) {
        const {id: post_type_id} = added
        full.SchoolPostSubtype.add({name, post_type_id, sort_order: place + 1, is_active: true})
      }
      showToParents(full, added)
    }
  },
}

/** Replaces the name in both languages: without a new English name, the old one goes. */
const nameFrom = ({ar, en}: LocalizedTextInput): LocalizedText => ({
  ar: filled('name', ar),
  en: filledIfGiven('name', en) ?? null,
})

/** Shows the type's tile on the parents' home, or hides it. */
function showToParents({ParentHomeModuleItem}: School, type: SchoolPostType, isUnchanged = false) {
  const {id, name, is_active, show_as_parent_module} = type
  const module = ParentHomeModuleItem.find(id)
  if (module) {
    const isOffered = is_active && show_as_parent_module
    // A module that the school has hidden from parents stays hidden.
    const visible = isOffered && (module.visible || !isUnchanged)
    ParentHomeModuleItem.change(module, {label: name, visible})
  } else if (show_as_parent_module) {
    ParentHomeModuleItem.add({
      id,
      key: id,
      kind: 'CUSTOM_POST_TYPE',
      custom_post_type_id: id,
      label: name,
      visible: is_active,
      sort_order: ParentHomeModuleItem.size + 1,
    })
  }
}

const customTypes = [
  {
    name: {ar: 'أخبار المكتبة', en: 'Library news'},
    icon_key: 'LIGHTBULB',
    is_active: true,
    subtypes: [
      {ar: 'كتب جديدة', en: 'New books'},
      {ar: 'مسابقات القراءة', en: 'Reading contests'},
    ],
  },
  {name: {ar: 'النادي الصيفي', en: 'Summer club'}, icon_key: 'STAR', is_active: false, subtypes: []},
] as const
