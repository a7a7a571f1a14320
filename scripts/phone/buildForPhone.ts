import {mkdirSync, readdirSync, readFileSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import {exportProgram} from '../exportProgram'
import type {System} from './systems'

/** Stands in for the last tool, which would turn the program into code that only a phone can run. */
const compiler = `#!/bin/sh
# -emit-binary -out <compiled> <program>
cp "$4" "$3"
`

/**
 * Builds the version of a system as it ships, but for the last step, or in the same way another entry than the
 * program's. Seconds suffice when it has been built before.
 */
export async function buildForPhone(system: System, entry?: string): Promise<string> {
  const folder = path.resolve('dist/phone')
  const tools = path.join(folder, 'build/bin')
  mkdirSync(tools, {recursive: true})
  writeFileSync(path.join(tools, 'hermesc'), compiler, {mode: 0o755})

  const output = path.join(folder, system)
  await exportProgram(system, output, {
    REACT_NATIVE_OVERRIDE_HERMES_DIR: folder,
    ...(entry && {PROGRAM_ENTRY: entry}),
  })
  const bundles = path.join(output, '_expo/static/js', system)
  return readFileSync(path.join(bundles, readdirSync(bundles)[0]!), 'utf8')
}
