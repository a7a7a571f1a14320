// npm run text < texts.json: puts {"key": {"ar": "…", "en": "…"}} into both language tables, sorted.
import {readFileSync, writeFileSync} from 'node:fs'
import {pickFirstTexts} from './pick-first-texts'

type Entry = string | Record<string, string>
const additions: Record<string, {ar: Entry; en: Entry}> = JSON.parse(readFileSync(0, 'utf8'))

for (const language of ['ar', 'en'] as const) {
  const file = `assets/language/${language}.json`
  const table: Record<string, Entry> = JSON.parse(readFileSync(file, 'utf8'))
  for (const [key, texts] of Object.entries(additions)) table[key] = texts[language]
  const sorted = Object.fromEntries(Object.entries(table).sort(([a], [b]) => (a < b ? -1 : 1)))
  writeFileSync(file, `${JSON.stringify(sorted, null, 2)}\n`)
}
pickFirstTexts()
