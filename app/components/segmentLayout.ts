/** One track with equal segments, with or without their icons, or pills on several lines. */
export type SegmentLayout = 'icons' | 'labels' | 'pills'

interface SegmentMeasures {
  /** The width that the control is given. */
  room: number
  /** The widths of all labels together, in their boldest form. */
  labels: number
  options: number
  icons: number
  /** Cuts labels short rather than breaking the track into pills. */
  keepSegmented: boolean
}

const trackPadding = 8
const segmentPadding = 32
const iconWithGap = 26
const leastSegmentPadding = 8
const labelSize = 14
const leastLabelSize = 10.5

export function segmentLayout({room, labels, options, icons, keepSegmented}: SegmentMeasures): SegmentLayout {
  const available = room - trackPadding
  const withoutIcons = labels + options * segmentPadding
  if (available >= withoutIcons + icons * iconWithGap || keepSegmented) return 'icons'
  return available >= withoutIcons ? 'labels' : 'pills'
}

const roomForLabels = ({room, options, icons}: Omit<SegmentMeasures, 'labels' | 'keepSegmented'>) =>
  room - trackPadding - options * leastSegmentPadding - icons * iconWithGap

/** Whether a track would cut its labels even at their smallest. */
export const wouldCutLabels = ({labels, ...track}: Omit<SegmentMeasures, 'keepSegmented'>): boolean =>
  (labels * leastLabelSize) / labelSize > roomForLabels(track)

/** How large the labels of a track are: smaller where some would be cut, since terms are told apart by their last word. */
export function segmentLabelSize({labels, ...track}: Omit<SegmentMeasures, 'keepSegmented'>): number {
  const available = roomForLabels(track)
  return labels > available ? Math.max(leastLabelSize, (labelSize * available) / labels) : labelSize
}
