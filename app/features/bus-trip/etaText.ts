import type {Texts} from '#/shell/texts/Texts'

/** A time to arrival: "About 25 min". */
export function formatEtaText(seconds: number, texts: Texts): string {
  const {t} = texts
  if (seconds < 60) return t('Less than a minute')
  const minutes = Math.round(seconds / 60)
  if (minutes < 60) return t('About {count} min', {count: minutes})
  const hours = formatEtaHours(Math.floor(minutes / 60), texts)
  const rest = minutes % 60
  return t('eta.about', {
    value: rest ? t('eta.hoursAndMinutes', {hours, minutes: rest, count: rest}) : hours,
  })
}

function formatEtaHours(hours: number, {t}: Texts): string {
  if (hours === 1) return t('eta.hourOne')
  if (hours === 2) return t('eta.hoursTwo')
  return t(hours <= 10 ? 'eta.hoursFew' : 'eta.hoursMany', {count: hours})
}

export const etaTextOrNull = (seconds: number | null | undefined, texts: Texts): string | undefined =>
  typeof seconds === 'number' && seconds >= 0 ? formatEtaText(seconds, texts) : undefined
