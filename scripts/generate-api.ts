import {existsSync, readdirSync, readFileSync, rmSync, writeFileSync} from 'node:fs'
import {dirname, join, sep} from 'node:path'
import {
  type ASTNode,
  buildSchema,
  concatAST,
  type DocumentNode,
  GraphQLError,
  type GraphQLSchema,
  getLocation,
  Kind,
  NoUnusedFragmentsRule,
  parse,
  Source,
  specifiedRules,
  validate,
  visit,
} from 'graphql'
import {type ApiDocument, ApiWriter} from './ApiWriter'

const SCHEMA = 'app/api/school.graphql'
const DOCUMENT = /(operations|fragments)\.graphql$/
const GENERATED = /(operations|fragments)\.generated\.ts$/

/**
 * Writes the types and descriptions of the server's operations, beside each document that asks for them. Answers with
 * the errors of documents that do not fit the schema, whose files stay as they are.
 */
export function generateApi(root: string): string[] {
  const problems: string[] = []
  const read = <Parsed>(path: string, parsed: (source: Source) => Parsed): Parsed | undefined => {
    try {
      return parsed(new Source(readFileSync(join(root, path), 'utf8'), path))
    } catch (error) {
      problems.push(describe(error as GraphQLError))
      return undefined
    }
  }
  const schema = read(SCHEMA, buildSchema)
  if (!schema) return problems

  const files = readdirSync(join(root, 'app'), {recursive: true, encoding: 'utf8'}).map(
    file => `app/${file.replaceAll(sep, '/')}`,
  )
  let documents = files
    .filter(file => DOCUMENT.test(file))
    .flatMap(path => {
      const ast = read(path, parse)
      return ast ? [{path, ast}] : []
    })

  // Repeated, since a document that uses a refused document's fragment does not fit either.
  for (;;) {
    const errors = findErrors(schema, documents)
    if (errors.length === 0) break
    problems.push(...errors.map(describe))
    const refused = new Set(errors.map(error => error.source?.name))
    documents = documents.filter(({path}) => !refused.has(path))
  }

  for (const {path, text} of new ApiWriter(schema, documents).modules.values()) {
    const target = join(root, path)
    if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text)
  }
  for (const file of files.filter(file => GENERATED.test(file))) {
    if (!files.includes(file.replace('.generated.ts', '.graphql'))) rmSync(join(root, file))
  }
  return problems
}

function findErrors(schema: GraphQLSchema, documents: readonly ApiDocument[]): readonly GraphQLError[] {
  const ast = concatAST(documents.map(document => document.ast))
  // A fragment may be written before the operations that need it.
  const rules = specifiedRules.filter(rule => rule !== NoUnusedFragmentsRule)
  return [...validate(schema, ast, rules), ...findUnusual(ast)]
}

/** Finds GraphQL that is allowed, but that the program cannot read, write or name. */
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
      if (node.value.kind !== Kind.VARIABLE)
        refuse(node, 'Arguments take a variable and nothing else, as in (input: $input).')
    },
    VariableDefinition(node) {
      if (node.defaultValue) refuse(node, 'A variable has no default.')
    },
    InlineFragment: node => refuse(node, 'Write a named fragment.'),
    Directive: node => refuse(node, 'Directives are not sent.'),
  })
  return errors
}

/** `app/school/academic/operations.graphql:12:5 GradeList: Cannot query field "nme" on type "Grade".` */
function describe(error: GraphQLError): string {
  const {source, positions} = error
  if (!source || !positions) return error.message
  const {line, column} = getLocation(source, positions[0]!)
  const above = source.body.split('\n').slice(0, line).join('\n')
  const name = [...above.matchAll(/^(?:query|mutation|fragment) (\w+)/gm)].at(-1)?.[1]
  return `${source.name}:${line}:${column} ${name ? `${name}: ` : ''}${error.message}`
}

if (process.argv[1] === import.meta.filename) {
  const problems = generateApi(dirname(import.meta.dirname))
  for (const problem of problems) console.error(problem)
  if (problems.length > 0) process.exitCode = 1
  else {
    // Loaded late, since it stops at a schema that does not read.
    const {generateSchoolServerTypes} = await import('../school-server/service/generateSchoolServerTypes')
    generateSchoolServerTypes()
  }
}
