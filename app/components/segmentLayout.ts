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

export function segmentLayout({room, labels, options, icons, keepSegmented}: SegmentMeasures): SegmentLayout {
  const available = room - trackPadding
  const withoutIcons = labels + options * segmentPadding
  if (available >= withoutIcons + icons * iconWithGap || keepSegmented) return 'icons'
  return available >= withoutIcons ? 'labels' : 'pills'
}
