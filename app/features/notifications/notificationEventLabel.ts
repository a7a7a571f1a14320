import type {Texts} from '#/shell/texts/Texts'

/** What a notification event is called. One without a name of its own is told by its key's words. */
export const notificationEventLabel = (event: string, texts: Texts): string =>
  nameOf(`notif.event.${event}`, texts) ?? event.split('.').map(inWords).join(' · ')

/** What the events are called together that begin with this word. */
export const notificationGroupLabel = (group: string, texts: Texts): string =>
  nameOf(`notif.group.${group}`, texts) ?? inWords(group)

function nameOf(key: string, {word}: Texts): string | undefined {
  const name = word(key)
  return name === key ? undefined : name
}

const inWords = (part: string) =>
  part
    .split('_')
    .map(word => word.slice(0, 1).toUpperCase() + word.slice(1))
    .join(' ')
