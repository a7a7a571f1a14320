import {by, newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven} from '../../service/refusals'

export const rules: Rules = {
  queries: {
    descriptiveScaleTemplateList: ({school}, {input}) =>
      page(school.DescriptiveScaleTemplate.all, input, newestFirst),

    descriptiveScaleLevelList: ({school}, {input}) =>
      page(school.DescriptiveScaleLevel.where(input.filter), input, by('order')),
  },

  mutations: {
    descriptiveScaleTemplateCreate(call, {input}) {
      call.requirePermission('ASSESSMENT_CREATE')
      const {DescriptiveScaleTemplate, DescriptiveScaleLevel} = call.school
      const template = DescriptiveScaleTemplate.add({name: filled('name', input.name)})
      for (const level of input.levels ?? []) {
        DescriptiveScaleLevel.add({
          ...level,
          label: filled('label', level.label),
          is_passing: level.is_passing ?? true,
          template_id: template.id,
        })
      }
      return template
    },

    descriptiveScaleTemplateUpdate(call, {input}) {
      call.requirePermission('ASSESSMENT_UPDATE')
      const {DescriptiveScaleTemplate} = call.school
      const template = DescriptiveScaleTemplate.get(input.id)
      return DescriptiveScaleTemplate.change(template, {name: filledIfGiven('name', input.name)})
    },

    descriptiveScaleTemplateDelete(call, {id}) {
      call.requirePermission('ASSESSMENT_DELETE')
      const {DescriptiveScaleTemplate, DescriptiveScaleLevel, Subject} = call.school
      const template = DescriptiveScaleTemplate.get(id)
      if (Subject.count({descriptive_scale_template_id: id}) > 0) throw conflict(scaleInUse)
      DescriptiveScaleLevel.removeWhere({template_id: id})
      return DescriptiveScaleTemplate.remove(template)
    },

    descriptiveScaleLevelCreate(call, {input}) {
      call.requirePermission('ASSESSMENT_CREATE')
      const {DescriptiveScaleTemplate, DescriptiveScaleLevel} = call.school
      return DescriptiveScaleLevel.add({
        ...input,
        template_id: DescriptiveScaleTemplate.get(input.template_id).id,
        label: filled('label', input.label),
        is_passing: input.is_passing ?? true,
      })
    },

    descriptiveScaleLevelUpdate(call, {input}) {
      call.requirePermission('ASSESSMENT_UPDATE')
      const {DescriptiveScaleLevel} = call.school
      const level = DescriptiveScaleLevel.get(input.id)
      return DescriptiveScaleLevel.change(level, {...input, label: filledIfGiven('label', input.label)})
    },

    descriptiveScaleLevelDelete(call, {id}) {
      call.requirePermission('ASSESSMENT_DELETE')
      const {DescriptiveScaleLevel, StudentGrade} = call.school
      const level = DescriptiveScaleLevel.get(id)
      if (StudentGrade.count({descriptive_level_id: id}) > 0) throw conflict(levelInUse)
      return DescriptiveScaleLevel.remove(level)
    },
  },

  /** Music is marked in words. */
  sample({full}) {
    const usual = full.DescriptiveScaleTemplate.add({name: 'ممتاز – جيد – يحتاج دعماً', is_default: true})
    full.DescriptiveScaleTemplate.add({name: 'سلّم المهارات'})
    const levels = [
      {label: 'ممتاز', numeric_equivalent: 95, color: '#22C55E', is_passing: true},
      {label: 'جيد', numeric_equivalent: 75, color: '#3B82F6', is_passing: true},
      {label: 'يحتاج دعماً', numeric_equivalent: 40, color: '#EF4444', is_passing: false},
    ]
    for (const [index, level] of levels.entries()) {
      full.DescriptiveScaleLevel.add({...level, order: index + 1, template_id: usual.id})
    }
    const [spoken] = full.AssessmentCategory.all
    const scale = {grading_method: 'DESCRIPTIVE', descriptive_scale_template_id: usual.id} as const
    for (const subject of full.Subject.where({name: 'الموسيقا'})) {
      full.Subject.change(subject, scale)
      full.Assessment.add({
        name: 'العزف الجماعي',
        subject_id: subject.id,
        term_id: subject.term_ids[0]!,
        assessment_category_id: spoken!.id,
        max_score: 100,
        weight_percent: 100,
      })
    }
  },
}

const scaleInUse = {
  ar: 'تُقيَّم مواد بهذا السلّم. اختر لها سلّماً آخر أولاً.',
  en: 'Subjects are marked with this scale. Choose another for them first.',
}

const levelInUse = {
  ar: 'نال طلاب هذا المستوى، فلا يمكن حذفه.',
  en: 'Students were given this level, so it cannot be deleted.',
}
