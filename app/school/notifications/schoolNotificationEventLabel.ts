import type {Texts} from '#/shell/texts/Texts'

/** The name of a notification event. One without a text of its own is named by its key's words. */
export const schoolNotificationEventLabel = (event: string, texts: Texts): string =>
  nameOf(`notif.event.${event}`, texts) ?? humanizeNotificationKey(event)

/** The name of all events whose keys begin with this word. */
export const notificationGroupLabel = (group: string, texts: Texts): string =>
  nameOf(`notif.group.${group}`, texts) ?? humanizeNotificationKey(group)

function nameOf(key: string, {word}: Texts): string | undefined {
  const name = word(key)
  return name === key ? undefined : name
}

/** `transport.route_changed` is Transport · Route Changed. */
const humanizeNotificationKey = (key: string) =>
  key
    .split('.')
    .map(part => part.split('_').map(capitalized).join(' '))
    .join(' · ')

const capitalized = (word: string) => word.slice(0, 1).toUpperCase() + word.slice(1)
