type Rgb = readonly [number, number, number]

/** The least contrast between text and its ground that most people can read. */
export const readableContrast = 4.5

const parse = (color: string): Rgb => {
  const digits = Number.parseInt(color.slice(1, 7), 16)
  return [(digits >> 16) & 255, (digits >> 8) & 255, digits & 255]
}

const format = (color: Rgb): string =>
  `#${color.map(part => Math.round(part).toString(16).padStart(2, '0')).join('')}`.toUpperCase()

function luminance(color: string): number {
  const strength = (part: number) => {
    const share = part / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  }
  const [red, green, blue] = parse(color)
  return 0.2126 * strength(red) + 0.7152 * strength(green) + 0.0722 * strength(blue)
}

export function contrast(a: string, b: string): number {
  const [one, other] = [luminance(a), luminance(b)]
  return (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05)
}

/** `amount` of the second colour over the first: 0 is the first alone. */
export function blend(under: string, over: string, amount: number): string {
  const [a, b] = [parse(under), parse(over)]
  const mix = (part: 0 | 1 | 2) => a[part] + (b[part] - a[part]) * amount
  return format([mix(0), mix(1), mix(2)])
}

/** The colour itself, or the nearest shade of its hue towards `end` that can be read on the ground. */
export function readableShade(color: string, ground: string, end: '#000000' | '#FFFFFF'): string {
  const isReadable = (percent: number) =>
    contrast(blend(color, end, percent / 100), ground) >= readableContrast
  if (isReadable(0)) return blend(color, end, 0)
  let [tooClose, readable] = [0, 100]
  while (readable - tooClose > 1) {
    const middle = (tooClose + readable) >> 1
    if (isReadable(middle)) readable = middle
    else tooClose = middle
  }
  return blend(color, end, readable / 100)
}

/** The colour at a strength from 0 to 1. */
export const withOpacity = (color: string, opacity: number): string =>
  `${color.slice(0, 7)}${Math.round(opacity * 255)
    .toString(16)
    .padStart(2, '0')}`
