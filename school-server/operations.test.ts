import {readdirSync, readFileSync} from 'node:fs'
import {join} from 'node:path'
import {
  concatAST,
  type DocumentNode,
  Kind,
  type OperationDefinitionNode,
  parse,
  print,
  separateOperations,
  typeFromAST,
} from 'graphql'
import {expect, test} from 'vitest'
import {startSchoolServer} from './SchoolServer'
