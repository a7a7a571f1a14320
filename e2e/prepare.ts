import {buildProgram} from './buildProgram'
import {serveFolder} from './serveFolder'

/** Runs once before all browser tests; what it returns runs after them. */
export default async function prepare() {
  const program = await serveFolder(await buildProgram())
  process.env.PROGRAM_URL = program.url
  return program.close
}
