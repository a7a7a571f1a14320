/** A generated TypeScript file in the making: its declarations, and the imports that they turn out to need. */
export class ApiModule {
  private readonly imports = new Map<string, Set<string>>()
  private readonly declarations: string[] = []

  constructor(readonly path: string) {}

  /** Keeps the next place in the file for a declaration whose parts are written first. */
  reserve(): (declaration: string) => void {
    const place = this.declarations.push('') - 1
    return declaration => {
      this.declarations[place] = `${declaration}\n`
    }
  }

  declare(declaration: string): void {
    this.reserve()(declaration)
  }

  /** Makes a name of another file known in this one. */
  import(path: string, name: string): string {
    if (path !== this.path) this.imports.set(path, (this.imports.get(path) ?? new Set()).add(name))
    return name.replace('type ', '')
  }

  get text(): string {
    const imports = [...this.imports].sort().map(([path, names]) => {
      const from = path.replace(/^app/, '#').replace(/\.ts$/, '')
      const list = [...names].sort().join(', ')
      const hasConstants = [...names].some(name => !name.startsWith('type '))
      return hasConstants
        ? `import {${list}} from '${from}'\n`
        : `import type {${list.replaceAll('type ', '')}} from '${from}'\n`
    })
    const head = `// Made by "npm run generate".\n${imports.join('')}`
    return [head, ...this.declarations.filter(Boolean)].join('\n')
  }
}
