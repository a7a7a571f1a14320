import {once} from 'node:events'
import {text} from 'node:stream/consumers'
import {runExpo} from './runExpo'

/** Builds the browser version as it ships, or in the same way another entry than the program's. */
export async function exportForBrowsers(folder: string, entry?: string) {
  const expo = runExpo(
    ['export', '--platform', 'web', '--output-dir', folder],
    entry ? {PROGRAM_ENTRY: entry} : {},
  )
  const [output, errors, [code]] = await Promise.all([
    text(expo.stdout!),
    text(expo.stderr!),
    once(expo, 'exit'),
  ])
  if (code !== 0) throw new Error(`The browser version could not be built.\n${output}${errors}`)
}
