import {
  type DocumentNode,
  type FieldNode,
  type FragmentDefinitionNode,
  type GraphQLEnumType,
  type GraphQLInputField,
  type GraphQLInputObjectType,
  type GraphQLInputType,
  GraphQLNonNull,
  type GraphQLObjectType,
  type GraphQLSchema,
  type GraphQLType,
  getNamedType,
  isEnumType,
  isInputObjectType,
  isListType,
  isNonNullType,
  isObjectType,
  Kind,
  type OperationDefinitionNode,
  print,
  type SelectionSetNode,
  typeFromAST,
} from 'graphql'
import {ApiModule} from './ApiModule'

export type ApiDocument = {readonly path: string; readonly ast: DocumentNode}

/** A value's TypeScript type, and the description by which the engine reads and writes it. */
type Written = {readonly type: string; readonly kind: string}

/** A variable, or a field of an input. */
type Input = Pick<GraphQLInputField, 'name' | 'type'> & {
  readonly description?: GraphQLInputField['description']
}

/** The home of all enumerations' types, and of the inputs that several documents send. */
const SHARED = 'app/api/types.generated.ts'
/** Apart from the descriptions, which name an enumeration: its words are only needed for comparing and hashing. */
const WORDS = 'app/api/words.generated.ts'
const ENGINE = 'app/api/Operation.ts'

const TEXT = {type: 'string', kind: 'text'}
const SCALARS: Readonly<Record<string, Written>> = {
  ID: TEXT,
  String: TEXT,
  DateTime: TEXT,
  Int: {type: 'number', kind: 'int'},
  Float: {type: 'number', kind: 'float'},
  Boolean: {type: 'boolean', kind: 'flag'},
  JSON: {type: 'JsonObject', kind: 'json'},
}
const TYPENAME_TYPE = 'readonly __typename: string'
const TYPENAME_KIND = "__typename: 'text'"

/** Writes one TypeScript module for each document. The documents fit the schema. */
export class ApiWriter {
  readonly modules = new Map<string, ApiModule>()
  private readonly fragments = new Map<string, FragmentDefinitionNode>()
  /** The module of each fragment and input. */
  private readonly homes = new Map<string, ApiModule>()
  private readonly declared = new Set<string>()
  private readonly shared = this.open(SHARED)
  private readonly words: string[] = []

  constructor(
    private readonly schema: GraphQLSchema,
    documents: readonly ApiDocument[],
  ) {
    const operations: {module: ApiModule; node: OperationDefinitionNode}[] = []
    for (const {path, ast} of documents) {
      const module = this.open(path.replace(/graphql$/, 'generated.ts'))
      for (const node of ast.definitions) {
        if (node.kind === Kind.OPERATION_DEFINITION) operations.push({module, node})
        if (node.kind === Kind.FRAGMENT_DEFINITION) {
          this.fragments.set(node.name.value, node)
          this.homes.set(node.name.value, module)
        }
      }
    }
    for (const {module, node} of operations) {
      for (const {type} of this.variables(node)) this.settle(type, module)
    }
    for (const name of this.fragments.keys()) this.fragment(name, this.homes.get(name)!)
    for (const {module, node} of operations) this.operation(module, node)
    this.open(WORDS).declare(`export const words = ${block(this.words)} as const`)
  }

  private open(path: string): ApiModule {
    const module = new ApiModule(path)
    this.modules.set(path, module)
    return module
  }

  /** An input lives with the operations that send it; with the shared types when two documents do. */
  private settle(type: GraphQLInputType, module: ApiModule): void {
    const input = getNamedType(type)
    if (!isInputObjectType(input)) return
    const home = this.homes.get(input.name)
    if (home === module || home === this.shared) return
    this.homes.set(input.name, home ? this.shared : module)
    for (const field of Object.values(input.getFields())) this.settle(field.type, module)
  }

  private variables(operation: OperationDefinitionNode): Input[] {
    return (operation.variableDefinitions ?? []).map(({variable, type}) => ({
      name: variable.name.value,
      type: typeFromAST(this.schema, type) as GraphQLInputType,
    }))
  }

  private operation(module: ApiModule, node: OperationDefinitionNode): void {
    const name = node.name!.value
    const root = node.selectionSet.selections[0] as FieldNode
    const key = root.name.value
    const {type} = this.schema.getRootType(node.operation)!.getFields()[key]!

    const declareVariables = module.reserve()
    const variables = this.inputs(module, this.variables(node))
    const hasVariables = variables.kind !== '{}'
    if (hasVariables) declareVariables(`export type ${name}Variables = ${variables.type}`)

    const declareResult = module.reserve()
    const reply = this.value(module, name, type, root.selectionSet)
    const result = typeBlock([`readonly ${key}: ${reply.type}`, TYPENAME_TYPE])
    declareResult(`export type ${name}Result = ${result}`)

    const operation = module.import(ENGINE, node.operation === 'query' ? 'type Query' : 'type Mutation')
    const types = `${reply.type}, ${hasVariables ? `${name}Variables` : 'void'}`
    const description = block([
      `name: '${name}'`,
      `kind: '${node.operation}'`,
      `root: '${key}'`,
      `signature: '${(node.variableDefinitions ?? []).map(print).join(', ')}'`,
      `arguments: '${(root.arguments ?? []).map(print).join(', ')}'`,
      `variables: ${variables.kind}`,
      `reply: ${reply.kind}`,
    ])
    module.declare(`export const ${constantOf(name)}: ${operation}<${types}> = ${description}`)
  }

  /** Declares a fragment in its own module, before those that build on it, and makes it known in `module`. */
  private fragment(name: string, module: ApiModule): Written {
    const home = this.homes.get(name)!
    if (!this.declared.has(name)) {
      this.declared.add(name)
      const {typeCondition, selectionSet} = this.fragments.get(name)!
      const parent = this.schema.getType(typeCondition.name.value) as GraphQLObjectType
      const {type, kind} = this.selection(home, name, parent, selectionSet)
      if (type !== name) home.declare(`export type ${name} = ${type}`)
      home.declare(`export const ${constantOf(name)}: ${home.import(ENGINE, 'type Fields')} = ${kind}`)
    }
    return {type: module.import(home.path, `type ${name}`), kind: module.import(home.path, constantOf(name))}
  }

  /** What the server answers under one key; `name` is for the record that may stand there. */
  private value(module: ApiModule, name: string, type: GraphQLType, selections?: SelectionSetNode): Written {
    const named = getNamedType(type)
    return isObjectType(named)
      ? markRecord(type, this.selection(module, name, named, selections!))
      : this.leaf(module, type)
  }

  private selection(
    module: ApiModule,
    name: string,
    parent: GraphQLObjectType,
    {selections}: SelectionSetNode,
  ): Written {
    const declare = module.reserve()
    const types: string[] = []
    const members: string[] = []
    const kinds: string[] = []
    for (const selection of selections) {
      if (selection.kind === Kind.FRAGMENT_SPREAD) {
        const fragment = this.fragment(selection.name.value, module)
        types.push(fragment.type)
        kinds.push(`'...${selection.name.value}': ${fragment.kind}`)
      } else if (selection.kind === Kind.FIELD && selection.name.value !== '__typename') {
        const key = selection.name.value
        const {type, description} = parent.getFields()[key]!
        const value = this.value(module, name + pascalCase(key), type, selection.selectionSet)
        members.push(`${note(description)}readonly ${key}: ${value.type}`)
        kinds.push(`${key}: ${value.kind}`)
      } else kinds.push(TYPENAME_KIND)
    }
    if (!kinds.includes(TYPENAME_KIND)) kinds.push(TYPENAME_KIND)

    if (types.length === 0) members.push(TYPENAME_TYPE)
    else if (members.length === 0) return {type: types.join(' & '), kind: block(kinds)}
    declare(`export type ${name} = ${[...types, typeBlock(members)].join(' & ')}`)
    return {type: name, kind: block(kinds)}
  }

  private inputs(module: ApiModule, inputs: readonly Input[]): Written {
    const types: string[] = []
    const kinds: string[] = []
    for (const {name, type, description} of inputs) {
      const named = getNamedType(type)
      const value = isInputObjectType(named)
        ? markRecord(type, this.input(named, module))
        : this.leaf(module, type)
      const typed = isNonNullType(type) ? `: ${value.type}` : `?: ${value.type} | undefined`
      types.push(`${note(description)}readonly ${name}${typed}`)
      kinds.push(`${name}: ${value.kind}`)
    }
    return {type: typeBlock(types), kind: block(kinds)}
  }

  /** Declares an input in its own module, before those that hold it, and makes it known in `module`. */
  private input(input: GraphQLInputObjectType, module: ApiModule): Written {
    const {name} = input
    const home = this.homes.get(name)!
    if (!this.declared.has(name)) {
      this.declared.add(name)
      const fields = Object.values(input.getFields()).sort((a, b) => (a.name < b.name ? -1 : 1))
      const {type, kind} = this.inputs(home, fields)
      home.declare(`export type ${name} = ${type}${this.notSent(input, home)}`)
      home.declare(`export const ${constantOf(name)}: ${home.import(ENGINE, 'type Fields')} = ${kind}`)
    }
    return {type: module.import(home.path, `type ${name}`), kind: module.import(home.path, constantOf(name))}
  }

  /** Says which fields of the record to change or add the input has no place for. */
  private notSent(input: GraphQLInputObjectType, home: ApiModule): string {
    const changes = Object.values(this.schema.getMutationType()?.getFields() ?? {})
    const change = changes.find(({args}) => args.some(({type}) => getNamedType(type) === input))
    const record = change && getNamedType(change.type)
    if (!isObjectType(record)) return ''
    const names = Object.keys(record.getFields()).filter(name => name !== 'id' && !input.getFields()[name])
    if (names.length === 0) return ''
    return ` & ${home.import(ENGINE, 'type NotSent')}<${names.map(name => `'${name}'`).join(' | ')}>`
  }

  private leaf(module: ApiModule, type: GraphQLType): Written {
    const named = getNamedType(type)
    if (isEnumType(named)) {
      return {
        type: typeOf(type, this.enumeration(named, module)),
        kind: `'${named.name}${marksOf(type)}'`,
      }
    }
    const scalar = SCALARS[named.name]
    if (!scalar) throw new Error(`The generator does not know how to read the scalar "${named.name}".`)
    if (scalar === SCALARS.JSON) module.import(ENGINE, 'type JsonObject')
    return {type: typeOf(type, scalar.type), kind: `'${scalar.kind}${marksOf(type)}'`}
  }

  /** Declares an enumeration, and makes its type known in `module`. */
  private enumeration(enumeration: GraphQLEnumType, module: ApiModule): string {
    const {name} = enumeration
    if (!this.declared.has(name)) {
      this.declared.add(name)
      const words = enumeration
        .getValues()
        .map(value => `'${value.name}'`)
        .sort()
      const unknown = this.shared.import('app/api/UnknownWord.ts', 'type UnknownWord')
      this.shared.declare(`export type ${name} = ${[...words, unknown].join(' | ')}`)
      this.words.push(`${name}: [${words.join(', ')}]`)
    }
    return module.import(SHARED, `type ${name}`)
  }
}

/** A record, marked as a list or as one that may be null where it is. */
function markRecord(type: GraphQLType, record: Written): Written {
  const marks = marksOf(type)
  return {
    type: typeOf(type, record.type),
    kind: marks ? `[${record.kind}, '${marks}']` : record.kind,
  }
}

/** `[String!]` has the marks `[]?`. */
function marksOf(type: GraphQLType): string {
  if (!isNonNullType(type)) return `${marksOf(new GraphQLNonNull(type))}?`
  return isListType(type.ofType) ? `${marksOf(type.ofType.ofType)}[]` : ''
}

function typeOf(type: GraphQLType, name: string): string {
  if (!isNonNullType(type)) return `${typeOf(new GraphQLNonNull(type), name)} | null`
  if (!isListType(type.ofType)) return name
  const element = typeOf(type.ofType.ofType, name)
  return `readonly ${element.includes(' ') ? `(${element})` : element}[]`
}

function constantOf(name: string): string {
  return name.charAt(0).toLowerCase() + name.slice(1)
}

/** `next_grade` becomes `NextGrade`. */
function pascalCase(key: string): string {
  return key.replace(/(?:^|_)(\w)/g, (_, letter: string) => letter.toUpperCase())
}

function note(description: string | null | undefined): string {
  return description ? `/** ${description.replaceAll(/\s+/g, ' ')} */\n` : ''
}

function typeBlock(members: readonly string[]): string {
  return members.length === 0 ? '{}' : `{\n${indent(members.join('\n'))}\n}`
}

/** An object literal: in one line where it fits. */
function block(members: readonly string[]): string {
  const line = `{${members.join(', ')}}`
  return line.length <= 90 && !line.includes('\n') ? line : `{\n${indent(members.join(',\n'))},\n}`
}

function indent(text: string): string {
  return text.replace(/^(?=.)/gm, '  ')
}
