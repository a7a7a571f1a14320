import {all, by} from '../lists'
import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    postTypeSettingList: ({school}) => all(school.PostTypeSetting.all),

    schoolPostTypeList({school}, {input}) {
      const types = [...school.SchoolPostType.all].sort(by('sort_order'))
      return all(input?.include_inactive ? types : types.filter(({is_active}) => is_active))
    },
  },

  sample({full}) {
    for (const [index, type] of customTypes.entries()) {
      const {id} = full.SchoolPostType.add({...type, sort_order: index + 1, show_as_parent_module: true})
      full.ParentHomeModuleItem.add({
        id,
        key: id,
        kind: 'CUSTOM_POST_TYPE',
        custom_post_type_id: id,
        label: type.name,
        visible: type.is_active,
        sort_order: full.ParentHomeModuleItem.all.length + 1,
      })
    }
  },
}

const customTypes = [
  {name: {ar: 'أخبار المكتبة', en: 'Library news'}, icon_key: 'LIGHTBULB', is_active: true},
  {name: {ar: 'النادي الصيفي', en: 'Summer club'}, icon_key: 'STAR', is_active: false},
] as const
