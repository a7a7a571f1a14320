// npm run icon -- house bus: copies icons of the house's family into app/icons, a file each.
import {execFileSync} from 'node:child_process'
import {existsSync, readFileSync, writeFileSync} from 'node:fs'
import path from 'node:path'

const source = 'node_modules/@phosphor-icons/core/assets'
const target = 'app/icons'

const names = process.argv.slice(2)
const unknown = names.filter(name => !existsSync(path.join(source, 'regular', `${name}.svg`)))
if (names.length === 0 || unknown.length > 0) {
  console.error(
    unknown.map(name => `No icon is called ${name}.`).join('\n') || 'Which ones? npm run icon -- house bus',
  )
  console.error('Their names are at https://phosphoricons.com')
  process.exit(1)
}

const paths = (style: string, name: string) =>
  [
    ...readFileSync(
      path.join(source, style, `${name}${style === 'regular' ? '' : `-${style}`}.svg`),
      'utf8',
    ).matchAll(/ d="([^"]+)"/g),
  ].map(match => match[1])

const files = names.map(name => {
  const variable = name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase())
  const [shade, ...line] = paths('duotone', name)
  const text = `import type {IconShape} from '#/components/Icon'

export const ${variable}Icon: IconShape = {
  line: '${paths('regular', name).join('')}',
  fill: '${paths('fill', name).join('')}',
  shade: '${line.length ? shade : ''}',
}
`
  const file = path.join(target, `${variable}Icon.ts`)
  writeFileSync(file, text)
  return file
})
execFileSync(process.execPath, ['node_modules/@biomejs/biome/bin/biome', 'format', '--write', ...files])
console.log(files.join('\n'))
