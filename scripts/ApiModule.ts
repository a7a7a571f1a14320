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

  /** The files that have to be loaded before this one. */
  get needs(): string[] {
    return [...this.imports].filter(([, names]) => [...names].some(isConstant)).map(([path]) => path)
  }

  get text(): string {
    const imports = [...this.imports].sort().map(([path, names]) => {
      const from = path.replace(/^app/, '#').replace(/\.ts$/, '')
      return [...names].some(isConstant)
        ? `import {${[...names].sort().join(', ')}} from '${from}'\n`
        : `import type {${[...names].sort().join(', ').replaceAll('type ', '')}} from '${from}'\n`
    })
    return [imports.join(''), ...this.declarations.filter(Boolean)].join('\n')
  }
}

function isConstant(name: string): boolean {
  return !name.startsWith('type ')
}
