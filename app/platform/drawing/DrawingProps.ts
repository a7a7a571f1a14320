export interface DrawingProps {
  size: number
  color: string
  /** In a square of 256 by 256. */
  path: string
  /** Drawn under the path at a fifth of its strength. */
  shade: string | undefined
  mirrored: boolean
}
