import type {SystemBarsProps} from '#/platform/system-bars/SystemBarsProps'

/** A browser's bars are its own. */
export const SystemBars = (_: SystemBarsProps) => null
