import {once} from 'node:events'
import {text} from 'node:stream/consumers'
import {runExpo} from './runExpo'

/** Builds the program as it ships. */
export async function exportProgram(
  platform: 'android' | 'ios' | 'web',
  folder: string,
  settings: Record<string, string> = {},
): Promise<void> {
  const expo = runExpo(['export', '--platform', platform, '--output-dir', folder], settings)
  const [output, errors, [code]] = await Promise.all([
    text(expo.stdout!),
    text(expo.stderr!),
    once(expo, 'exit'),
  ])
  if (code !== 0) throw new Error(`The program could not be built for ${platform}.\n${output}${errors}`)
}
