import {FilterPill} from '#/components/FilterPill'
import {PillRow} from '#/components/PillRow'
import type {ShownYear} from '#/school/finance/useShownYear'

/** Chooses the year whose money is shown; nothing where there is only one. */
export function YearPills({year: {id, years, choose}}: {year: ShownYear}) {
  if (years.length < 2) return null
  return (
    <PillRow>
      {years.map(year => (
        <FilterPill
          key={year.id}
          label={year.name}
          isSelected={year.id === id}
          onPress={() => choose(year.id)}
        />
      ))}
    </PillRow>
  )
}
