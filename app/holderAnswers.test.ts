import ts from 'typescript'
import {expect, test} from 'vitest'

const {fileNames, options} = ts.getParsedCommandLineOfConfigFile(
  'tsconfig.json',
  {},
  {
    ...ts.sys,
    onUnRecoverableConfigFileDiagnostic: fault => {
      throw new Error(String(fault.messageText))
    },
  },
)!
const views = fileNames.filter(name => /\/app\/.*(?<!\.test)\.tsx?$/.test(name))
const program = ts.createProgram(views, options)
const types = program.getTypeChecker()

const isHolder = (one: ts.Expression) => !!types.getTypeAtLocation(one).getProperty('whenSeen')

/** The calls of a function's own body, without those that it makes later on. */
const callsIn = (node: ts.Node): readonly ts.CallExpression[] =>
  ts.isFunctionLike(node)
    ? []
    : [...(ts.isCallExpression(node) ? [node] : []), ...childrenOf(node).flatMap(callsIn)]

function childrenOf(node: ts.Node): readonly ts.Node[] {
  const children: ts.Node[] = []
  ts.forEachChild(node, child => void children.push(child))
  return children
}

/** Components and hooks: what the React Compiler rewrites. */
const viewsIn = (node: ts.Node): readonly ts.Node[] => [
  ...(ts.isFunctionDeclaration(node) && node.body && /^(use)?[A-Z]/.test(node.name?.text ?? '')
    ? [node.body]
    : []),
  ...childrenOf(node).flatMap(viewsIn),
]

test('what a holder’s method answers is drawn by useHolderState: the React Compiler keeps the first answer', () => {
  const found = views.flatMap(name => {
    const file = program.getSourceFile(name)!
    return viewsIn(file)
      .flatMap(callsIn)
      .filter(({expression: called}) => ts.isPropertyAccessExpression(called) && isHolder(called.expression))
      .map(call => `${name.replace(/.*\/app\//, 'app/')}: ${call.getText()}`)
  })
  expect(found).toEqual([])
})
