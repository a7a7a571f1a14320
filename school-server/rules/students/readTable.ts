import {inflateRawSync} from 'node:zlib'

/** The cells of a table as texts, row by row. Days are written as `2024-05-01`, whatever they look like. */
export type Table = readonly (readonly string[])[]

/** Reads a CSV file, or the first sheet of an Excel workbook. Throws when it is neither. */
export const readTable = (bytes: Buffer): Table =>
  bytes.subarray(0, 2).toString('latin1') === 'PK' ? readWorkbook(bytes) : readCsv(textOf(bytes))

/** Excel writes Arabic CSV files in the old code page of Windows, unless it is told otherwise. */
function textOf(bytes: Buffer): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  try {
    return new TextDecoder('utf-8', {fatal: true}).decode(bytes)
  } catch {
    return new TextDecoder('windows-1256').decode(bytes)
  }
}

/** A cell, either quoted, with doubled quotes inside, or plain; and the separator or line end behind it. */
const csvCell = /(?:"((?:[^"]|"")*)"|([^SEP\r\n]*))(SEP|\r?\n|\r|$)/.source

function readCsv(text: string): Table {
  // Chooses a line with separators: a title above the table may have none.
  const [line = ''] = /^.*[,;\t].*$/m.exec(text) ?? []
  const separator = [',', ';', '\t'].sort(
    (one, other) => line.split(other).length - line.split(one).length,
  )[0]!
  const cells = new RegExp(csvCell.replaceAll('SEP', separator), 'g')
  const rows: string[][] = [[]]
  for (const [whole, quoted, plain, end] of text.matchAll(cells)) {
    if (whole === '' && rows.at(-1)!.length === 0) break
    rows.at(-1)!.push(quoted?.replaceAll('""', '"') ?? plain ?? '')
    if (end === '') break
    if (end !== separator) rows.push([])
  }
  return withoutEmptyEnd(rows)
}

/** One cell far away would take memory for all empty ones before it. */
const [mostRows, mostColumns] = [20_000, 200]

function readWorkbook(bytes: Buffer): Table {
  const parts = unzip(bytes)
  const part = (name: string) => parts.get(name)?.() ?? ''
  const relation = /<sheet\b[^>]*\br:id="([^"]+)"/.exec(part('xl/workbook.xml'))?.[1]
  const target = [...part('xl/_rels/workbook.xml.rels').matchAll(/<Relationship\b[^>]*>/g)]
    .map(([tag]) => attributesOf(tag))
    .find(({Id}) => Id === relation)?.Target
  if (!target) throw new Error('This is no workbook')
  const sheet = part(target.startsWith('/') ? target.slice(1) : `xl/${target}`)
  const words = [...part('xl/sharedStrings.xml').matchAll(/<si>(.*?)<\/si>/gs)].map(([, word]) =>
    plainText(word!),
  )
  const dated = datedStyles(part('xl/styles.xml'))

  const rows: string[][] = []
  for (const [, opening, content] of sheet.matchAll(/<row\b([^>]*?)(?:\/>|>(.*?)<\/row>)/gs)) {
    const row: string[] = []
    for (const [, tag, inner = ''] of (content ?? '').matchAll(/<c\b([^>]*?)(?:\/>|>(.*?)<\/c>)/gs)) {
      const {r, s, t} = attributesOf(tag!)
      const value = unescaped(/<v>(.*?)<\/v>/s.exec(inner)?.[1] ?? '')
      const column = columnOf(r) ?? row.length
      const text =
        t === 's'
          ? (words[Number(value)] ?? '')
          : t === 'inlineStr'
            ? plainText(inner)
            : (t && t !== 'n') || value === ''
              ? value
              : dated.has(Number(s))
                ? dayOf(Number(value))
                : // Excel shows 15 digits; behind them, its results are often wrong.
                  String(Number(Number(value).toPrecision(15)))
      if (column < mostColumns) row[column] = text
    }
    // Rows and cells without content are left out of the file.
    const number = Number(attributesOf(opening!).r ?? rows.length + 1)
    if (number <= mostRows) rows[number - 1] = row
    else if (row.some(Boolean)) throw new Error('No class list is so long')
  }
  // A merged cell, such as one class beside many students, holds for each of its rows.
  for (const [, cell, last] of sheet.matchAll(/<mergeCell ref="([A-Z]+\d+):[A-Z]+(\d+)"/g)) {
    const [first, column] = [Number(cell!.replace(/\D/g, '')), columnOf(cell)!]
    const value = rows[first - 1]?.[column]
    for (const row of rows.slice(first, Number(last))) if (value && row?.some(Boolean)) row[column] = value
  }
  return withoutEmptyEnd(Array.from(rows, row => Array.from(row ?? [], text => text ?? '')))
}

const attributesOf = (tag: string): Readonly<Record<string, string>> =>
  Object.fromEntries(
    [...tag.matchAll(/([\w:]+)="([^"]*)"/g)].map(([, name, value]) => [name, unescaped(value!)]),
  )

/** "AB12" is in column 27, counted from 0. */
const columnOf = (place: string | undefined) =>
  place
    ? [...place.replace(/\d/g, '')].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1
    : undefined

/** Leaves out the hints on how words are pronounced. */
const plainText = (xml: string) =>
  [...xml.replace(/<rPh\b.*?<\/rPh>/gs, '').matchAll(/<t\b[^>]*>(.*?)<\/t>/gs)]
    .map(([, text]) => unescaped(text!))
    .join('')

const signs: Readonly<Record<string, string>> = {amp: '&', lt: '<', gt: '>', quot: '"', apos: "'"}

const unescaped = (text: string) =>
  text.replace(/&(?:#x([\da-f]+)|#(\d+)|(\w+));/gi, (whole, hex, decimal, name) =>
    name ? (signs[name] ?? whole) : String.fromCodePoint(hex ? Number.parseInt(hex, 16) : Number(decimal)),
  )

/** The styles in which a number is a day or a time. */
function datedStyles(styles: string): ReadonlySet<number> {
  const own = [...styles.matchAll(/<numFmt\b[^>]*>/g)]
    .map(([tag]) => attributesOf(tag))
    .filter(({formatCode = ''}) => /[dmyh]/i.test(formatCode.replace(/"[^"]*"|\[[^\]]*\]|\\./g, '')))
    .map(({numFmtId}) => Number(numFmtId))
  const isDated = (format: number) =>
    (format >= 14 && format <= 22) || (format >= 45 && format <= 47) || own.includes(format)
  const cells = /<cellXfs\b.*?<\/cellXfs>/s.exec(styles)?.[0] ?? ''
  const formats = [...cells.matchAll(/<xf\b[^>]*>/g)].map(([tag]) => Number(attributesOf(tag).numFmtId))
  return new Set(formats.flatMap((format, style) => (isDated(format) ? style : [])))
}

/** Excel counts days from the end of 1899. */
function dayOf(number: number): string {
  const [day, time = ''] = new Date(Math.round((number - 25_569) * 86_400) * 1000).toISOString().split('T')
  const minutes = time.slice(0, 5)
  if (number < 1) return minutes
  return minutes === '00:00' ? day! : `${day}T${minutes}`
}

/** A workbook is an archive of small files; each is unpacked when it is asked for. */
function unzip(bytes: Buffer): ReadonlyMap<string, () => string> {
  const end = bytes.lastIndexOf('PK\x05\x06', undefined, 'latin1')
  if (end < 0) throw new Error('This archive is cut off')
  const parts = new Map<string, () => string>()
  let at = bytes.readUInt32LE(end + 16)
  for (let left = bytes.readUInt16LE(end + 10); left > 0; left--) {
    const [isPacked, size, start] = [
      bytes.readUInt16LE(at + 10) === 8,
      bytes.readUInt32LE(at + 20),
      bytes.readUInt32LE(at + 42),
    ]
    const [name, extra, comment] = [28, 30, 32].map(place => bytes.readUInt16LE(at + place)) as [
      number,
      number,
      number,
    ]
    parts.set(bytes.toString('utf8', at + 46, at + 46 + name), () => {
      const from = start + 30 + bytes.readUInt16LE(start + 26) + bytes.readUInt16LE(start + 28)
      const content = bytes.subarray(from, from + size)
      return (isPacked ? inflateRawSync(content, {maxOutputLength: largestPart}) : content).toString('utf8')
    })
    at += 46 + name + extra + comment
  }
  return parts
}

const largestPart = 200 * 1024 * 1024

function withoutEmptyEnd(rows: readonly string[][]): Table {
  const last = rows.findLastIndex(row => row.some(cell => cell.trim()))
  return rows.slice(0, last + 1)
}
