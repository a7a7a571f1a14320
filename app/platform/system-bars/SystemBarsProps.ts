export interface SystemBarsProps {
  /** A colour as `#RRGGBB`. */
  ground: string
  isDark: boolean
}
