import {newestFirst, page} from '../lists'
import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    descriptiveScaleTemplateList: ({school}, {input}) =>
      page(school.DescriptiveScaleTemplate.all, input, newestFirst),
  },

  sample({full}) {
    full.DescriptiveScaleTemplate.add({name: 'ممتاز – جيد – يحتاج دعماً', is_default: true})
    full.DescriptiveScaleTemplate.add({name: 'سلّم المهارات'})
  },
}
