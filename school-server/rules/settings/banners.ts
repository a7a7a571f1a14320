import {addPhoto} from '../../sample/addPhoto'
import {all, by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict} from '../../service/refusals'
import {reorder} from '../../service/reorder'
import type {School} from '../../service/School'
import type {BannerAudience} from '../../service/schema.generated'

const mostForOneAudience = 10

export const rules: Rules = {
  queries: {
    bannerList({school}, {input}) {
      const banners = bannersFor(school, input.audience)
      return all(input.include_inactive ? banners : banners.filter(({is_active}) => is_active))
    },
  },

  mutations: {
    bannerCreate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const banners = bannersFor(school, input.audience)
      if (banners.length >= mostForOneAudience) throw conflict(enoughBanners)
      school.File.get(input.image_file_id)
      return school.Banner.add({...input, is_active: true, sort_order: (banners.at(-1)?.sort_order ?? 0) + 1})
    },

    bannerUpdate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {Banner, File} = call.school
      if (input.image_file_id) File.get(input.image_file_id)
      return Banner.change(Banner.get(input.id), input)
    },

    bannerDelete(call, {id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {Banner} = call.school
      return Banner.remove(Banner.get(id))
    },

    bannerReorder(call, {input: {audience, ordered_ids}}) {
      call.requirePermission('SCHOOL_SETTINGS')
      return all(reorder(call.school.Banner, bannersFor(call.school, audience), ordered_ids))
    },
  },

  sample({full}) {
    for (const [index, audience] of (['STAFF', 'STAFF', 'STAFF', 'PARENT', 'PARENT'] as const).entries()) {
      const image_file_id = addPhoto(full, 900 + index, [1200, 480])
      full.Banner.add({audience, image_file_id, sort_order: index + 1, is_active: index !== 2})
    }
  },
}

const bannersFor = (school: School, audience: BannerAudience) =>
  [...school.Banner.where({audience})].sort(by('sort_order'))

const enoughBanners = {
  ar: 'وصلت إلى الحد الأقصى: عشر لافتات. احذف واحدة أولاً.',
  en: 'Ten banners are the most. Delete one first.',
}
