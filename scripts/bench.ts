import {readdirSync} from 'node:fs'

/** Runs every function that a file `bench-<name>.ts` exports, and shows the figures it returns. */
const [wanted = ''] = process.argv.slice(2)
const files = readdirSync(import.meta.dirname).filter(
  file => file.startsWith('bench-') && file.includes(wanted),
)

for (const file of files) {
  const benches: Record<string, () => unknown> = await import(`./${file}`)
  for (const [name, bench] of Object.entries(benches)) {
    console.log(`\n${name}`)
    console.table(await bench())
  }
}
