import {expect, test} from 'vitest'
import {adjust, approve, ignore, suggestionOf} from '#/features/student-locations/locationReview'
import type {StudentLocation} from '#/school/transport/records'

const at = (latitude: number) => ({latitude, longitude: 36})
const [home, elsewhere, newHome, newElsewhere, chosen] = [1, 2, 3, 4, 5].map(at)

const location = (known: {home?: boolean; elsewhere?: boolean; newHome?: boolean; newElsewhere?: boolean}) =>
  ({
    ...(known.home && {home_latitude: 1, home_longitude: 36}),
    ...(known.elsewhere && {return_latitude: 2, return_longitude: 36}),
    ...(known.newHome && {parent_home_latitude: 3, parent_home_longitude: 36}),
    ...(known.newElsewhere && {parent_return_latitude: 4, parent_return_longitude: 36}),
  }) as StudentLocation

test.each([
  {
    name: 'a new home',
    given: location({home: true, elsewhere: true, newHome: true}),
    shown: newHome,
    approved: [newHome, elsewhere],
    adjusted: [chosen, elsewhere],
    kept: [home, elsewhere],
  },
  {
    name: 'only another place to be brought to',
    given: location({home: true, elsewhere: true, newElsewhere: true}),
    shown: newElsewhere,
    approved: [home, newElsewhere],
    adjusted: [home, chosen],
    kept: [home, elsewhere],
  },
  {
    name: 'both',
    given: location({home: true, newHome: true, newElsewhere: true}),
    shown: newHome,
    approved: [newHome, newElsewhere],
    adjusted: [chosen, newElsewhere],
    kept: [home, undefined],
  },
  {
    name: 'a first home',
    given: location({newHome: true}),
    shown: newHome,
    approved: [newHome, undefined],
    adjusted: [chosen, undefined],
    kept: undefined,
  },
  {
    name: 'a place to be brought to, of a student without a home',
    given: location({newElsewhere: true}),
    shown: newElsewhere,
    approved: undefined,
    adjusted: [chosen, undefined],
    kept: undefined,
  },
])('what becomes of $name', ({given, shown, approved, adjusted, kept}) => {
  const points = (decision: ReturnType<typeof approve>) => decision && [decision.home, decision.returnPoint]
  expect(suggestionOf(given).shown).toEqual(shown)
  expect(points(approve(given))).toEqual(approved)
  expect(points(adjust(given, chosen!))).toEqual(adjusted)
  expect(points(ignore(given))).toEqual(kept)
})
