/** Browsers have no such setting. */
export const isBatteryExemptionGranted = async (): Promise<boolean> => true
export const requestBatteryExemption = async (): Promise<boolean> => false
