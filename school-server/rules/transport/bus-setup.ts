import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {BusTripTemplate} from '../../service/schema.generated'
import {notify} from '../messages/notify'
import {addColleague} from '../people/addColleague'
import {busOf, leaveIfOffCrew, templateOf} from './buses'

export const rules: Rules = {
  mutations: {
    busCreate(call, {input}) {
      call.requirePermission('BUS_MANAGE')
      const {school} = call
      const name = filled('name', input.name)
      checkCapacity(input.capacity)
      const auto_notify_enabled = input.auto_notify_enabled ?? true
      const bus = school.Bus.add({...input, auto_notify_enabled, name, is_active: true})
      const crew = [
        ...(input.supervisor_user_ids ?? []),
        ...(input.drivers ?? []).map(({user_id}) => user_id),
      ]
      for (const user_id of crew) if (user_id) school.BusStaff.add({bus_id: bus.id, user_id})
      return bus
    },

    busUpdate(call, {input}) {
      call.requirePermission('BUS_MANAGE')
      const {id} = busOf(call, input.id)
      const {Bus} = call.school
      checkCapacity(input.capacity)
      return Bus.change(Bus.get(id), {...input, name: filledIfGiven('name', input.name)})
    },

    busTripTemplateUpdate(call, {input}) {
      call.requirePermission('BUS_MANAGE')
      const {BusTripTemplate} = call.school
      const {id} = templateOf(call, input.id)
      return BusTripTemplate.change(BusTripTemplate.get(id), {
        ...input,
        name: filledIfGiven('name', input.name),
      })
    },

    /** The way back has the crew and the children of the way there. */
    busTripTemplatePairCreate(call, {input}) {
      call.requirePermission('BUS_MANAGE')
      const {school} = call
      const source = templateOf(call, input.source_template_id)
      if (source.paired_template) throw conflict(pairedAlready)
      const isReturn = source.direction === 'GO_TO_SCHOOL'
      const direction = isReturn ? ('RETURN_FROM_SCHOOL' as const) : ('GO_TO_SCHOOL' as const)
      const {bus_id} = source
      const way = call.say(isReturn ? {ar: 'إياب', en: 'return'} : {ar: 'ذهاب', en: 'pickup'})
      const template = school.BusTripTemplate.add({
        ...{bus_id, direction, is_active: true, paired_template_id: source.id},
        name: input.name?.trim() || `${source.name} – ${way}`,
      })
      school.BusTripTemplate.change(school.BusTripTemplate.get(source.id), {paired_template_id: template.id})
      for (const {user_id} of school.BusTemplateStaff.where({template_id: source.id})) {
        school.BusTemplateStaff.add({bus_id, template_id: template.id, user_id})
      }
      for (const rider of school.BusStudent.where({bus_id})) {
        const rides = rider.template_memberships
        if (!rides.some(({template_id}) => template_id === source.id)) continue
        const template_memberships = [...rides, {template_id: template.id, direction}]
        school.BusStudent.change(rider, {template_memberships})
      }
      return template
    },

    busTripTemplateUnpair(call, {id}) {
      call.requirePermission('BUS_MANAGE')
      const template = templateOf(call, id)
      unpair(call.school, template)
      return template
    },

    busTripTemplateDelete(call, {id}) {
      call.requirePermission('BUS_MANAGE')
      const {school} = call
      const template = templateOf(call, id)
      if (school.BusTrip.count({template_id: id, status: 'ACTIVE'}) > 0) throw conflict(underWay)
      unpair(school, template)
      school.BusTemplateStaff.removeWhere({template_id: id})
      for (const rider of school.BusStudent.where({bus_id: template.bus_id})) {
        const left = rider.template_memberships.filter(({template_id}) => template_id !== id)
        school.BusStudent.change(rider, {template_memberships: left})
      }
      return school.BusTripTemplate.remove(school.BusTripTemplate.get(id))
    },

    busTemplateStaffAssign(call, {input: {template_id, user_id, new_account}}) {
      call.requirePermission('BUS_MANAGE')
      const {school} = call
      const template = templateOf(call, template_id)
      if (!user_id && !new_account) throw invalid('user_id', nobody)
      const user = user_id
        ? school.User.get(user_id)
        : addColleague(
            call,
            {
              role: new_account!.role === 'DRIVER' ? 'DRIVER' : 'SUPERVISOR',
              first_name: filled('first_name', new_account!.first_name),
              last_name: new_account!.last_name?.trim() ?? '',
            },
            new_account!,
          )
      if (school.BusTemplateStaff.count({template_id, user_id: user.id}) === 0) {
        notify(school, [user], {
          title: {
            ar: `أنت في طاقم ${template.name}`,
            en: `You are on the crew of ${template.name}`,
          },
          category: 'BUS',
          event: 'bus.staff_assigned',
          sender: call.user,
        })
      }
      const entries = bothWays(template).map(ride => {
        const place = {template_id: ride.id, bus_id: ride.bus_id, user_id: user.id}
        return school.BusTemplateStaff.where(place)[0] ?? school.BusTemplateStaff.add(place)
      })
      return entries[0]!
    },

    busTemplateStaffRemove(call, {input: {template_id, user_id}}) {
      call.requirePermission('BUS_MANAGE')
      const {BusTemplateStaff} = call.school
      const template = templateOf(call, template_id)
      const [entry] = BusTemplateStaff.where({template_id, user_id})
      if (!entry) throw conflict(notOfCrew)
      const last = {...entry, user: entry.user}
      for (const {id} of bothWays(template)) BusTemplateStaff.removeWhere({template_id: id, user_id})
      leaveIfOffCrew(call.school, template.bus_id, user_id)
      return last
    },
  },
}

/** Rides that belong together have one crew. */
const bothWays = (template: BusTripTemplate): readonly BusTripTemplate[] =>
  template.paired_template ? [template, template.paired_template] : [template]

function unpair({BusTripTemplate}: School, {id, paired_template_id}: BusTripTemplate) {
  for (const one of BusTripTemplate.these([id, paired_template_id ?? ''])) {
    BusTripTemplate.change(one, {paired_template_id: null})
  }
}

function checkCapacity(capacity: number | null | undefined) {
  if (typeof capacity === 'number' && capacity < 1) throw invalid('capacity', noCapacity)
}

const noCapacity = {ar: 'عدد المقاعد غير صحيح', en: 'This is no number of seats'}
const pairedAlready = {ar: 'لهذه الرحلة رحلة مقابلة من قبل', en: 'This trip has a counterpart already'}
const underWay = {ar: 'هذه الرحلة جارية الآن', en: 'This trip is under way'}
const nobody = {ar: 'اختر شخصاً', en: 'Choose somebody'}
const notOfCrew = {ar: 'ليس من طاقم هذه الرحلة', en: 'This person is not of the trip’s crew'}
