/** Whether this phone is reporting a bus trip; the trips themselves answer, once they can be driven. */
export class TrackedTrip {
  isRunning: () => boolean = () => false
}
