import {readFileSync, writeFileSync} from 'node:fs'
import {join} from 'node:path'
import {
  type GraphQLArgument,
  type GraphQLField,
  type GraphQLInputField,
  type GraphQLType,
  isEnumType,
  isInputObjectType,
  isListType,
  isNonNullType,
  isScalarType,
} from 'graphql'
import {objectTypes, schema} from './schema'

const typesFile = join(import.meta.dirname, 'schema.generated.ts')

const scalars: Record<string, string> = {Boolean: 'boolean', Float: 'number', Int: 'number', JSON: 'unknown'}

/** Writes the schema's types as TypeScript, so that the compiler checks every rule against the schema. */
export function generateSchoolServerTypes() {
  const types = Object.values(schema.getTypeMap())
  const text = [
    ...types.filter(isEnumType).map(type => {
      const words = type.getValues().map(value => `'${value.name}'`)
      return `export type ${type.name} = ${words.join(' | ')}\n`
    }),
    ...types.filter(isInputObjectType).map(type => block(type.name, type.getFields(), inputField)),
    ...objectTypes.map(type => block(type.name, type.getFields(), outputField)),
    block('Query', schema.getQueryType()!.getFields(), rootField),
    block('Mutation', schema.getMutationType()!.getFields(), rootField),
    block('ObjectTypes', objectTypes, ({name}) => `${name}: ${name}`),
  ].join('\n')
  if (readIfThere(typesFile) !== text) writeFileSync(typesFile, text)
}

function block<T>(name: string, fields: Record<string, T> | T[], line: (field: T) => string) {
  const lines = Object.values<T>(fields).map(field => `  readonly ${line(field)}\n`)
  return `export interface ${name} {\n${lines.join('')}}\n`
}

const outputField = ({name, type}: GraphQLField<unknown, unknown>) => `${name}: ${typeText(type)}`

const inputField = ({name, type}: GraphQLInputField | GraphQLArgument) =>
  `${name}${isNonNullType(type) ? '' : '?'}: ${typeText(type)}`

const rootField = ({name, args, type}: GraphQLField<unknown, unknown>) =>
  `${name}: {args: {${args.map(inputField).join('; ')}}; answer: ${typeText(type)}}`

function typeText(type: GraphQLType): string {
  if (!isNonNullType(type)) return `${requiredTypeText(type)} | null`
  return requiredTypeText(type.ofType)
}

function requiredTypeText(type: GraphQLType): string {
  if (isListType(type)) return `readonly (${typeText(type.ofType)})[]`
  return isScalarType(type) ? (scalars[type.name] ?? 'string') : String(type)
}

function readIfThere(file: string) {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    return ''
  }
}

if (process.argv[1] === import.meta.filename) generateSchoolServerTypes()
