import {once} from 'node:events'
import {text} from 'node:stream/consumers'
import {runExpo} from './runExpo'

/** Builds the browser version as it ships. */
export async function exportForBrowsers(folder: string, settings?: Record<string, string>) {
  const expo = runExpo(['export', '--platform', 'web', '--output-dir', folder], settings)
  const [output, errors, [code]] = await Promise.all([
    text(expo.stdout!),
    text(expo.stderr!),
    once(expo, 'exit'),
  ])
  if (code !== 0) throw new Error(`The browser version could not be built.\n${output}${errors}`)
}
