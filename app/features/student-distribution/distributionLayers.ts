/*
 * Draws the map of students: clusters as discs with up to three coloured rings, single students as
 * pins, badges for shared homes, and the school. `clustering` makes the map source add up each
 * cluster's students by their `bucket`, and the filters and colours below compare those sums with
 * `point_count`. The three ring layers are full discs of shrinking radius, so they must stay in
 * this order for the smaller ones to show on the larger.
 */
import {dotLabelLayer, dotLayer, type LayerPlace, markerLayer} from '#/components/map/mapLayers'
import {pinGroupColors} from '#/features/student-distribution/distributionPins'
import type {MapExpression, MapLayer, MapSource} from '#/platform/map/MapLayers'

/**
 * A sum over the cluster's points: a point adds 1 if it is in this bucket, otherwise 0.
 */
const countOf = (bucket: string): [string, MapExpression] => [
  '+',
  ['case', ['==', ['get', 'bucket'], bucket], 1, 0],
]

/** A cluster's numbers of students by group. */
export const clustering: NonNullable<MapSource['cluster']> = {
  radius: 50,
  maxZoom: 14,
  properties: {
    cnt_focused: countOf('focused'),
    cnt_other: countOf('other'),
    cnt_unassigned: countOf('unassigned'),
  },
}

const isCluster: MapExpression = ['has', 'point_count']
const isAll = (count: string): MapExpression => ['==', ['get', count], ['get', 'point_count']]
const isAny = (count: string): MapExpression => ['>', ['get', count], 0]
const all = (conditions: readonly MapExpression[]): MapExpression => ['all', ...conditions]

const counts = ['cnt_focused', 'cnt_other', 'cnt_unassigned']
/**
 * No single group makes up the whole cluster. With 3 focused and 2 other of 5, no count equals 5,
 * so the middle ring shows; with 5 focused it doesn't.
 */
const isMixed = all([isCluster, ...counts.map((count): MapExpression => ['!', isAll(count)])])
const isOfAllGroups = all([isCluster, ...counts.map(isAny)])
/**
 * Clusters have no `stack_label`, so the first test is what keeps the badge off them.
 */
const isStack = all([
  ['!', isCluster],
  ['!=', ['get', 'stack_label'], ''],
])
const onShoulder: LayerPlace = {filter: isStack, offset: [10, -10]}

/** Larger from 25 and from 100 students on. */
const radius = (few: number, some: number, many: number): MapExpression => [
  'step',
  ['get', 'point_count'],
  few,
  25,
  some,
  100,
  many,
]

const {focused, other, unassigned} = pinGroupColors
/**
 * The first match wins: 1 focused among 40 others still gives a focused rim.
 */
const outer: MapExpression = [
  'case',
  isAll('cnt_unassigned'),
  unassigned,
  isAny('cnt_focused'),
  focused,
  other,
]
/**
 * Drawn only in mixed clusters. Focused with other gives other; a pair with unassigned gives
 * unassigned, as the rim already shows its partner.
 */
const middle: MapExpression = ['case', all([isAny('cnt_focused'), isAny('cnt_other')]), other, unassigned]

/** Rings in a cluster show its groups. */
export const distributionLayers: readonly MapLayer[] = [
  {
    id: 'dist-clusters',
    type: 'circle',
    source: 'dist-src',
    filter: isCluster,
    paint: {
      'circle-radius': radius(16, 22, 30),
      'circle-color': outer,
      'circle-opacity': 0.85,
      'circle-stroke-width': 2,
      'circle-stroke-color': '#FFFFFF',
    },
  },
  {
    id: 'dist-cluster-mid',
    type: 'circle',
    source: 'dist-src',
    filter: isMixed,
    paint: {'circle-radius': radius(11, 15, 21), 'circle-color': middle},
  },
  {
    id: 'dist-cluster-inner',
    type: 'circle',
    source: 'dist-src',
    filter: isOfAllGroups,
    paint: {'circle-radius': radius(6, 8, 11), 'circle-color': unassigned},
  },
  dotLabelLayer('dist-cluster-count', 'dist-src', {
    text: 'point_count_abbreviated',
    size: 13,
    filter: isCluster,
  }),
  {
    id: 'dist-pins',
    type: 'circle',
    source: 'dist-src',
    filter: ['!', isCluster],
    paint: {
      'circle-radius': 12,
      'circle-color': ['get', 'color'],
      'circle-stroke-width': 2.5,
      'circle-stroke-color': ['get', 'stroke'],
    },
  },
  dotLayer('dist-stack-badge', 'dist-src', {radius: 11, color: '#263238', stroke: 1.5, ...onShoulder}),
  dotLabelLayer('dist-stack-count', 'dist-src', {text: 'stack_label', size: 11, ...onShoulder}),
  markerLayer('dist-school-symbol', 'dist-school-src', 'school-icon'),
]
