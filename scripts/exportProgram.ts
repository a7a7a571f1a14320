import {once} from 'node:events'
import {text} from 'node:stream/consumers'
import {runExpo} from './runExpo'

/** Builds the program as it ships, for tests and benches: what stands in a file `.env.local` is not for them. */
export async function exportProgram(
  platform: 'android' | 'ios' | 'web',
  folder: string,
  settings: Record<string, string> = {},
): Promise<void> {
  const args = ['export', '--platform', platform, '--output-dir', folder]
  const expo = runExpo(args, {EXPO_NO_DOTENV: '1', ...settings})
  const [output, errors, [code]] = await Promise.all([
    text(expo.stdout!),
    text(expo.stderr!),
    once(expo, 'exit'),
  ])
  if (code !== 0) throw new Error(`The program could not be built for ${platform}.\n${output}${errors}`)
}
