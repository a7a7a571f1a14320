// npm run icon -- house bus: copies icons of the house's family into app/icons, a file each.
import {existsSync, readFileSync, writeFileSync} from 'node:fs'
import path from 'node:path'

const source = 'node_modules/@phosphor-icons/core/assets'
const target = 'app/icons'

const paths = (style: string, name: string) =>
  [
    ...readFileSync(
      path.join(source, style, `${name}${style === 'regular' ? '' : `-${style}`}.svg`),
      'utf8',
    ).matchAll(/ d="([^"]+)"/g),
  ].map(match => match[1])

for (const name of process.argv.slice(2)) {
  if (!existsSync(path.join(source, 'regular', `${name}.svg`))) {
    console.error(`No icon is called ${name}; the names are at https://phosphoricons.com`)
    process.exitCode = 1
    continue
  }
  const variable = name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase())
  const [shade, ...line] = paths('duotone', name)
  const text = `import type {IconShape} from '#/components/Icon'

export const ${variable}Icon: IconShape = {
  line: '${paths('regular', name).join('')}',
  fill: '${paths('fill', name).join('')}',
  shade: '${line.length ? shade : ''}',
}
`
  writeFileSync(path.join(target, `${variable}Icon.ts`), text)
}
