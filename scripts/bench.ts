import {readdirSync} from 'node:fs'

/** Runs every function that a file `bench-<name>.ts` exports, and shows the figures it returns. Further words go to them. */
const [wanted = '', ...options] = process.argv.slice(2)
const names = readdirSync(import.meta.dirname).flatMap(file => /^bench-(.+)\.ts$/.exec(file)?.[1] ?? [])
const chosen = names.filter(name => name.includes(wanted))

if (chosen.length === 0) {
  console.error(`No figures are called ${wanted}. There are: ${names.join(', ')}`)
  process.exitCode = 1
}

for (const name of chosen) {
  const benches: Record<string, (...options: string[]) => unknown> = await import(`./bench-${name}.ts`)
  for (const [name, bench] of Object.entries(benches)) {
    console.log(`\n${name}`)
    console.table(await bench(...options))
  }
}
