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
}
