/** What a notification says about the screen it belongs to. */
export type DeepLinkPayload = {readonly [key: string]: string}

/** Opens the screen that a notification is about, once the notifications are there to know which one. */
export class DeepLinks {
  openPayload: (payload: DeepLinkPayload) => void = () => {}
}
