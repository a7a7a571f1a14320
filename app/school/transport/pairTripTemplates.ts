import {isReturnTrip, type TripTemplateRecord} from '#/school/transport/records'

/** A ride, and where there is one the ride back that belongs to it; the one to school comes first. */
export type TripPairEntry = readonly [TripTemplateRecord, ...TripTemplateRecord[]]

/** In the order in which the first of each pair comes. */
export function pairTripTemplates(templates: readonly TripTemplateRecord[]): readonly TripPairEntry[] {
  const used = new Set<string>()
  return templates.flatMap((template): TripPairEntry[] => {
    if (used.has(template.id)) return []
    used.add(template.id)
    const partner = templates.find(({id}) => id === template.paired_template_id && !used.has(id))
    if (!partner) return [[template]]
    used.add(partner.id)
    return [isReturnTrip(template) ? [partner, template] : [template, partner]]
  })
}

export const tripPairName = (entry: TripPairEntry): string => entry.map(({name}) => name).join(' ⇄ ')
