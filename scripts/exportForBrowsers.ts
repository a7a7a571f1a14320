import {readdirSync, readFileSync} from 'node:fs'
import path from 'node:path'
import {exportProgram} from './exportProgram'

/** Builds the browser version as it ships, or in the same way another entry than the program's. */
export async function exportForBrowsers(folder: string, entry?: string): Promise<void> {
  await exportProgram('web', folder, entry ? {PROGRAM_ENTRY: entry} : {})
  for (const file of readdirSync(folder, {recursive: true, encoding: 'utf8'})) {
    if (file.endsWith('.js')) refuseLookBehind(path.join(folder, file))
  }
}

/** Safari before 16.4, and so every iPhone that ends at iOS 15, loads no file with such an expression in it. */
function refuseLookBehind(file: string): void {
  const found = /.{0,80}\(\?<[=!].{0,40}/.exec(readFileSync(file, 'utf8'))
  if (found) throw new Error(`A regular expression looks behind, which old iPhones refuse: ${found[0]}`)
}
