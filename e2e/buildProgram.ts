import {existsSync, readdirSync, renameSync, rmSync, statSync, utimesSync} from 'node:fs'
import path from 'node:path'
import {exportForBrowsers} from '../scripts/exportForBrowsers'

const sources = [
  'app',
  'assets',
  'public',
  'app.json',
  'metro.config.cjs',
  'package-lock.json',
  'patches',
  'tsconfig.json',
]

/**
 * The browser version as it ships; built again only when its sources have changed.
 * A variant has more in it, for tests: its folder here says what.
 */
export async function buildProgram(variant?: 'composer' | 'catalogue'): Promise<string> {
  const folder = path.join('dist', variant ?? 'web')
  const additions = variant ? [path.join('e2e', variant)] : []
  if (existsSync(folder) && statSync(folder).mtimeMs > latestChange([...sources, ...additions])) return folder

  console.log(`Building ${folder} …`)
  const startedAt = new Date()
  // Built aside and moved at the end: a broken or second build never leaves half a program.
  const unfinished = `${folder}.${process.pid}`
  try {
    await exportForBrowsers(unfinished, variant && `e2e/${variant}/main.tsx`)
    utimesSync(unfinished, startedAt, startedAt)
    rmSync(folder, {recursive: true, force: true})
    renameSync(unfinished, folder)
  } finally {
    rmSync(unfinished, {recursive: true, force: true})
  }
  return folder
}

function latestChange(names: readonly string[]) {
  const changes = names
    .filter(name => existsSync(name))
    .flatMap(name => [name, ...(statSync(name).isDirectory() ? entriesOf(name) : [])])
    .map(name => statSync(name).mtimeMs)
  return Math.max(...changes)
}

// Folders too: a deleted file changes nothing but its folder.
const entriesOf = (folder: string) =>
  readdirSync(folder, {recursive: true, encoding: 'utf8'}).map(name => path.join(folder, name))
