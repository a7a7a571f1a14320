import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {filled, forbidden} from '../../service/refusals'
import {requireRightToWrite} from './postRights'

export const rules: Rules = {
  queries: {
    announcementTemplateList({school, user}, {input}) {
      const isPublic = input?.filter?.visibility === 'PUBLIC'
      const {AnnouncementTemplate} = school
      const templates = isPublic
        ? AnnouncementTemplate.where({is_public: true})
        : AnnouncementTemplate.where({created_by_user_id: user.id})
      return page(templates, input, newestFirst)
    },
  },

  computed: {
    AnnouncementTemplate: {
      creator: ({created_by_user_id}, {User}) => User.find(created_by_user_id) ?? null,
    },
  },

  mutations: {
    announcementTemplateCreate(call, {input}) {
      requireRightToWrite(call)
      const {school, user} = call
      return school.AnnouncementTemplate.add({
        ...input,
        title: filled('title', input.title),
        is_public: input.is_public ?? false,
        created_by_user_id: user.id,
      })
    },

    announcementTemplateDelete({school, user}, {id}) {
      const {AnnouncementTemplate} = school
      const template = AnnouncementTemplate.get(id)
      if (template.created_by_user_id !== user.id && user.role !== 'GENERAL_SUPERVISOR') throw forbidden()
      return AnnouncementTemplate.remove(template)
    },
  },

  sample({full}) {
    const [owner] = full.User.all
    const teachers = full.User.where({role: 'TEACHER'})
    for (const {title, body, type, is_public} of templates) {
      for (const {id} of is_public ? [owner!] : [owner!, ...teachers.slice(0, 3)]) {
        const target_scope = 'SECTION'
        full.AnnouncementTemplate.add({title, body, type, is_public, target_scope, created_by_user_id: id})
      }
    }
  },
}

const templates = [
  {
    type: 'REMINDER',
    title: 'تذكير بالواجب',
    body: '\u2063نذكّركم بواجب *الغد*. شكراً لمتابعتكم.',
    is_public: false,
  },
  {
    type: 'MEETING',
    title: 'دعوة إلى اجتماع',
    body: 'يسرّنا دعوتكم إلى اجتماع أولياء الأمور.',
    is_public: true,
  },
  {type: 'TRIP', title: 'موافقة على رحلة', body: 'يرجى إرسال موافقتكم قبل يوم الرحلة.', is_public: true},
] as const
