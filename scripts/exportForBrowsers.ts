import {readdirSync, readFileSync} from 'node:fs'
import path from 'node:path'
import {exportProgram} from './exportProgram'

/** Builds the browser version as it ships, or in the same way another entry than the program's. */
export async function exportForBrowsers(folder: string, entry?: string): Promise<void> {
  await exportProgram('web', folder, entry ? {PROGRAM_ENTRY: entry} : {})
  for (const file of readdirSync(folder, {recursive: true, encoding: 'utf8'})) {
    if (file.endsWith('.js')) refuseWhatIsTooNew(path.join(folder, file))
  }
}

/**
 * Many iPhones end at iOS 15. Their Safari loads no file in which a regular expression looks behind, and lacks these
 * methods of lists.
 */
function refuseWhatIsTooNew(file: string): void {
  const found = /.{0,80}(\(\?<[=!]|\.to(Reversed|Sorted|Spliced)\().{0,40}/.exec(readFileSync(file, 'utf8'))
  if (found) throw new Error(`iPhones with iOS 15 cannot run this: ${found[0]}`)
}
