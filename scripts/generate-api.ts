import {existsSync, readdirSync, readFileSync, rmSync, writeFileSync} from 'node:fs'
import {dirname, join} from 'node:path'
import {fileURLToPath} from 'node:url'
import {
  type ASTNode,
  buildSchema,
  type DocumentNode,
  GraphQLError,
  getLocation,
  Kind,
  NoUnusedFragmentsRule,
  parse,
  Source,
  specifiedRules,
  validate,
  visit,
} from 'graphql'
import {generateSchoolServerTypes} from '../school-server/generateTypes'
import {type ApiDocument, ApiWriter} from './ApiWriter'

const SCHEMA = 'app/api/school.graphql'
const DOCUMENT = /(operations|fragments)\.graphql$/
const GENERATED = /(operations|fragments)\.generated\.ts$/

/**
 * Makes the types and descriptions of the server's operations, beside each document that asks for them.
 * Documents that do not fit the schema get nothing; what is wrong with them is the answer.
 */
export function generateApi(root: string): string[] {
  const schema = buildSchema(new Source(readFileSync(join(root, SCHEMA), 'utf8'), SCHEMA))
  const files = readdirSync(join(root, 'app'), {recursive: true, encoding: 'utf8'}).map(
    file => `app/${file.replaceAll('\\', '/')}`,
  )

  const problems: string[] = []
  const read = (path: string): ApiDocument[] => {
    try {
      return [{path, ast: parse(new Source(readFileSync(join(root, path), 'utf8'), path))}]
    } catch (error) {
      problems.push(describe(error as GraphQLError))
      return []
    }
  }
  let documents = files.filter(file => DOCUMENT.test(file)).flatMap(read)

  // A document that loses its fragment with a refused file does not fit either.
  for (;;) {
    const ast: DocumentNode = {
      kind: Kind.DOCUMENT,
      definitions: documents.flatMap(document => document.ast.definitions),
    }
    const rules = specifiedRules.filter(rule => rule !== NoUnusedFragmentsRule)
    const errors = [...validate(schema, ast, rules, {maxErrors: 1000}), ...findUnusual(ast)]
    if (errors.length === 0) break
    problems.push(...errors.map(describe))
    const refused = new Set(errors.map(error => error.source?.name))
    documents = documents.filter(document => !refused.has(document.path))
  }

  for (const {path, text} of new ApiWriter(schema, documents).modules.values()) {
    const target = join(root, path)
    if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text)
  }
  for (const file of files) {
    const source = file.replace('.generated.ts', '.graphql')
    if (GENERATED.test(file) && !files.includes(source)) rmSync(join(root, file))
  }
  return problems
}

/** What GraphQL allows and the program's reading, writing and naming have no use for. */
function findUnusual(ast: DocumentNode): GraphQLError[] {
  const errors: GraphQLError[] = []
  const refuse = (node: ASTNode, why: string): void => {
    errors.push(new GraphQLError(why, {nodes: node}))
  }
  const roots = new Set<ASTNode>()
  visit(ast, {
    OperationDefinition(node) {
      roots.add(node.selectionSet.selections[0]!)
      if (!node.name) refuse(node, 'An operation needs a name.')
      if (node.operation === 'subscription') refuse(node, 'Only queries and mutations can be sent.')
      if (node.selectionSet.selections.length !== 1)
        refuse(node, 'An operation asks for exactly one root field.')
    },
    Field(node) {
      if (node.alias) refuse(node, `"${node.alias.value}" renames a field; fields keep their names.`)
      if (node.arguments?.length && !roots.has(node)) refuse(node, 'Only the root field takes arguments.')
    },
    Argument(node) {
      if (node.value.kind !== Kind.VARIABLE) refuse(node, 'An argument passes a variable on.')
    },
    VariableDefinition(node) {
      if (node.defaultValue) refuse(node, 'A variable has no default.')
    },
    InlineFragment: node => refuse(node, 'Write a named fragment.'),
    Directive: node => refuse(node, 'Directives are not sent.'),
  })
  return errors
}

/** `app/features/academic/operations.graphql:12:5 GradeList: Cannot query field "nme" on type "Grade".` */
function describe(error: GraphQLError): string {
  const {source, positions} = error
  if (!source || !positions) return error.message
  const {line, column} = getLocation(source, positions[0] ?? 0)
  const before = source.body.slice(0, (positions[0] ?? 0) + 1)
  const definition = [...before.matchAll(/^(?:query|mutation|fragment)\s+(\w+)/gm)].at(-1)?.[1]
  return `${source.name}:${line}:${column} ${definition ? `${definition}: ` : ''}${error.message}`
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const problems = generateApi(dirname(dirname(fileURLToPath(import.meta.url))))
  for (const problem of problems) console.error(problem)
  if (problems.length > 0) process.exitCode = 1
  else generateSchoolServerTypes()
}
