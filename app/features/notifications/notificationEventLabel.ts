import type {Texts} from '#/shell/texts/Texts'

/** What a notification event is called. One without a name of its own is told by its key's words. */
export function notificationEventLabel(event: string, {word}: Texts): string {
  const key = `notif.event.${event}`
  const name = word(key)
  return name === key ? event.split('.').map(inWords).join(' · ') : name
}

const inWords = (part: string) =>
  part
    .split('_')
    .map(word => word.slice(0, 1).toUpperCase() + word.slice(1))
    .join(' ')
