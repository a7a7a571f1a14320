/** How long a video runs, such as 0:05 or 1:02:03; empty when that is not known. */
export function formatMediaDuration(milliseconds: number | null | undefined): string {
  if (!milliseconds || milliseconds < 0) return ''
  const all = Math.floor(milliseconds / 1000)
  const [hours, minutes, seconds] = [Math.floor(all / 3600), Math.floor(all / 60) % 60, all % 60]
  const parts = hours > 0 ? [hours, twoDigits(minutes)] : [minutes]
  return [...parts, twoDigits(seconds)].join(':')
}

const twoDigits = (value: number) => String(value).padStart(2, '0')
