/*
 * npm run text < texts.json: puts {"key": {"ar": "…", "en": "…"}} into both language tables, sorted.
 * A text that other pages show already is changed only with --replace.
 */
import {readFileSync, writeFileSync} from 'node:fs'
import {isDeepStrictEqual} from 'node:util'
import {pickFirstTexts} from './pick-first-texts'

type Entry = string | Record<string, string>

const given = process.stdin.isTTY ? '' : readFileSync(0, 'utf8')
if (!given.trim()) {
  console.error('Which ones? npm run text < texts.json, where it says {"key": {"ar": "…", "en": "…"}}')
  process.exit(1)
}
const additions: Record<string, {ar?: Entry; en?: Entry}> = JSON.parse(given)
const replaces = process.argv.includes('--replace')

const problems: string[] = []
const tables = (['ar', 'en'] as const).map(language => {
  const file = `assets/language/${language}.json`
  const table: Record<string, Entry> = JSON.parse(readFileSync(file, 'utf8'))
  for (const [key, {[language]: text}] of Object.entries(additions)) {
    const present = table[key]
    if (!text) problems.push(`"${key}" has no text for "${language}".`)
    else if (present === undefined || replaces) table[key] = text
    else if (!isDeepStrictEqual(present, text))
      problems.push(`"${key}" says ${JSON.stringify(present)} already. With --replace that goes.`)
  }
  return {file, table}
})
if (problems.length > 0) {
  console.error(['Nothing was changed:', ...problems].join('\n  '))
  process.exit(1)
}

for (const {file, table} of tables) {
  const sorted = Object.fromEntries(Object.entries(table).sort(([a], [b]) => (a < b ? -1 : 1)))
  writeFileSync(file, `${JSON.stringify(sorted, null, 2)}\n`)
}
pickFirstTexts()
