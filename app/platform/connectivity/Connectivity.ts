export type ConnectionKind = 'none' | 'wifi' | 'mobile' | 'other'

export interface Connectivity {
  /** What the device last said; 'other' until it has said anything. */
  readonly kind: ConnectionKind
  /** The device never tells Wi-Fi from mobile data. */
  readonly isKindHidden?: boolean
  /** Calls `listener` when the kind of connection changes; returns how to stop. */
  listen(listener: (kind: ConnectionKind) => void): () => void
}
