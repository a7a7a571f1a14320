import {execFileSync, spawnSync} from 'node:child_process'
import {existsSync, mkdirSync, renameSync, rmSync} from 'node:fs'
import path from 'node:path'
import type {LaunchOptions} from '@playwright/test'

const installedNames = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** A browser without a graphics processor draws maps as well. */
const args = ['--enable-unsafe-swiftshader']

/** CHROMIUM_PATH, else an installed Chromium or Chrome, else the one that npm brings (Linux on x64 only). */
export const findBrowser = (): LaunchOptions => ({args, ...findProgram()})

function findProgram(): LaunchOptions {
  const installed = process.env.CHROMIUM_PATH || commandPaths(installedNames).find(runs)
  if (installed) return {executablePath: installed}
  return process.platform === 'linux' && process.arch === 'x64' ? bundledBrowser() : {channel: 'chrome'}
}

function commandPaths(names: readonly string[]) {
  const folders: string[] = (process.env.PATH ?? '').split(path.delimiter)
  return folders.flatMap(folder => names.map(name => path.join(folder, name)))
}

const runs = (file: string) => spawnSync(file, ['--version']).status === 0

function bundledBrowser(): LaunchOptions {
  // Inside the package's folder, so that a newer package brings a newer browser.
  const folder = path.resolve('node_modules/@sparticuz/chromium/unpacked')
  if (!existsSync(folder)) unpackBrowser(folder)

  const executablePath = path.join(folder, 'chromium')
  if (runs(executablePath)) return {executablePath}
  // A bare system lacks libraries that the package carries for such a case.
  return {executablePath, env: {...process.env, LD_LIBRARY_PATH: path.join(folder, 'al2023', 'lib')}}
}

/** The package unpacks into the system's temporary folder, so it is given one of its own. */
function unpackBrowser(folder: string) {
  const unfinished = `${folder}.${process.pid}`
  mkdirSync(unfinished)
  const unpack = "import('@sparticuz/chromium').then(({default: chromium}) => chromium.executablePath())"
  const settings = {TMPDIR: unfinished, AWS_LAMBDA_JS_RUNTIME: 'nodejs20.x'}
  execFileSync(process.execPath, ['-e', unpack], {env: {...process.env, ...settings}})
  // Another run may have been quicker.
  if (existsSync(folder)) rmSync(unfinished, {recursive: true})
  else renameSync(unfinished, folder)
}
