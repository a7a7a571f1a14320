/*
 * Starts the school service, then Expo with that service's address in its environment, each on the
 * first free port from the wanted one upwards. Expo's errors show at once, but its other output
 * only after the first page and its script have been fetched and the sign-in help printed. From
 * then on this process lives as long as Expo does: signals are handed on to it, and its exit ends
 * both.
 */
import {createServer} from 'node:net'
import {setTimeout as wait} from 'node:timers/promises'
import {parseArgs} from 'node:util'
import {startSchoolServer} from '../school-server/SchoolServer'
import {signInHelp} from '../school-server/signInHelp'
import {runExpo} from './runExpo'

const {values} = parseArgs({
  options: {port: {type: 'string', default: '8081'}, 'school-port': {type: 'string', default: '4310'}},
})
const port = await firstFree(Number(values.port))
const schoolPort = await firstFree(Number(values['school-port']))

console.log('Starting the school service and the program …')
const school = await startSchoolServer({port: schoolPort})
const expo = runExpo(['start', '--localhost', '--port', `${port}`], {EXPO_PUBLIC_API_URL: school.url})
expo.stderr?.pipe(process.stderr)
// A child ended by a signal has the code null, which counts as 0 here.
expo.on('exit', code => process.exit(code ?? 0))
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => expo.kill(signal))

const address = `http://localhost:${port}`
await firstPage()
console.log(`\nOpen ${address}\n\n${signInHelp}\n\nEnd with Ctrl-C. Messages of the program follow.`)
expo.stdout?.pipe(process.stdout)

/** Asks for the page and its script as a browser will, so that the first visit finds them built. */
async function firstPage(): Promise<void> {
  const page = await fetch(address).catch(() => undefined)
  if (!page) return wait(200).then(firstPage)
  // The address stands in HTML, so its &amp; must become & again before it is asked for.
  const script = (await page.text()).match(/<script src="([^"]+)"/)?.[1] ?? '/'
  const answer = await fetch(new URL(script.replaceAll('&amp;', '&'), address))
  await answer.arrayBuffer()
}

/** Another program may have the usual port, on this machine's own address or on all of them. */
async function firstFree(port: number): Promise<number> {
  // With 8081 taken on either, 8082 is tried next.
  const isFree = (await isFreeOn(port, '127.0.0.1')) && (await isFreeOn(port))
  return isFree ? port : firstFree(port + 1)
}

function isFreeOn(port: number, host?: string): Promise<boolean> {
  return new Promise(resolve => {
    const probe = createServer()
    probe.once('error', () => resolve(false))
    // Answers only once the probe is closed, so that the port can be taken again.
    probe.listen(port, host, () => probe.close(() => resolve(true)))
  })
}
