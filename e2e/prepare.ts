import {buildProgram} from './buildProgram'
import {serveFolder} from './serveFolder'

/** Runs once before all browser tests; what it returns runs after them. */
export default async function prepare() {
  const program = await serveFolder(await buildProgram())
  const composer = await serveFolder(await buildProgram('composer'))
  process.env.PROGRAM_URL = program.url
  process.env.COMPOSER_URL = composer.url
  return () => {
    program.close()
    composer.close()
  }
}
