/** Whether this device is reporting a bus trip. Whoever reports it answers, once it is loaded. */
export class TrackedTrip {
  isRunning: () => boolean = () => false
}
