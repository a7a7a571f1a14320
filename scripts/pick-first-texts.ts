import {existsSync, readFileSync, writeFileSync} from 'node:fs'

/** The files in which the program begins: the pages that are open to everybody, and what they fetch. */
const entrances = [
  'app/main.tsx',
  'app/shell/beginSession.ts',
  'app/session/OtpSignInScreen.tsx',
  'app/session/OtpCodeStep.tsx',
  'app/session/PasswordSignInScreen.tsx',
  'app/session/SignInNotices.tsx',
  'app/features/app-version/ForceUpdateScreen.tsx',
]

/**
 * Picks the texts that the first page may show into tables of their own, so that it need not wait for all of them.
 * Those are the keys that stand in its files; a text that is missing here appears as soon as the others have come.
 */
export function pickFirstTexts(): void {
  const code = sourcesFrom(entrances).join('\n')
  for (const language of ['ar', 'en']) {
    const table: Record<string, unknown> = JSON.parse(
      readFileSync(`assets/language/${language}.json`, 'utf8'),
    )
    const picked = Object.entries(table).filter(([key]) => code.includes(`'${key}'`))
    const text = JSON.stringify(Object.fromEntries(picked))
    const file = `assets/language/${language}.first.generated.json`
    if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text)
  }
}

/** The text of these files and of all that they import. */
function sourcesFrom(files: readonly string[]): string[] {
  const sources = new Map<string, string>()
  const add = (file: string) => {
    if (sources.has(file)) return
    const source = readFileSync(file, 'utf8')
    sources.set(file, source)
    for (const [, path] of source.matchAll(/^(?:import|\}) (?!type\b).*from '#(\/.+)'$/gm)) {
      const ends = ['.ts', '.tsx', '/index.web.ts', '/index.web.tsx', '/index.ts', '/index.tsx']
      const found = ends.map(end => `app${path}${end}`).find(name => existsSync(name))
      if (found) add(found)
    }
  }
  files.forEach(add)
  return [...sources.values()]
}

if (process.argv[1] === import.meta.filename) pickFirstTexts()
