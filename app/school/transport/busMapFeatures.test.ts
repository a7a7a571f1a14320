/*
 * Checks how homes become dots on the map, and how the students are read back from the dots.
 */
import {expect, test} from 'vitest'
import {type BusMapHome, homeFeatures, studentsIn} from '#/school/transport/busMapFeatures'

const house = {latitude: 33.51, longitude: 36.29}
const colorOf = (status: string) => `colour of ${status}`
/**
 * The point is copied for each home, so homes can only be joined by equal coordinates, not by
 * being the same object.
 */
const home = (studentUserId: string, more: Partial<BusMapHome> = {}): BusMapHome => ({
  studentUserId,
  point: {...house},
  status: 'NOT_NOTIFIED',
  ...more,
})

test('children of one house are one dot, which looks like the highlighted one', () => {
  // The highlighted home is second on purpose: its colour and number must win over those of the
  // first.
  const homes = [
    home('a', {stopOrder: 1}),
    home('b', {stopOrder: 2, status: 'IN_BUS', isHighlighted: true}),
    home('c', {stopOrder: 3}),
    home('alone', {point: {latitude: 33.6, longitude: 36.3}}),
  ]
  const {features} = homeFeatures(homes, colorOf)
  expect(features.map(({properties}) => properties)).toEqual([
    {color: 'colour of IN_BUS', highlight: true, number: '2', order: 2, count: '×3', ids: 'a,b,c'},
    {color: 'colour of NOT_NOTIFIED', highlight: false, number: '', order: 0, count: '', ids: 'alone'},
  ])
  // GeoJSON puts the longitude first.
  expect(features[0]!.geometry).toEqual({type: 'Point', coordinates: [36.29, 33.51]})
  // The first dot is passed twice, yet its students come out once.
  expect(studentsIn([features[0]!, features[0]!, features[1]!])).toEqual(['a', 'b', 'c', 'alone'])
})
