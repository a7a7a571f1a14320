import {readFileSync} from 'node:fs'
import {join} from 'node:path'
import {buildSchema, type GraphQLObjectType, isObjectType} from 'graphql'

const schemaFile = join(import.meta.dirname, '../../app/api/school.graphql')

export const schema = buildSchema(readFileSync(schemaFile, 'utf8'))

export const objectTypes = Object.values(schema.getTypeMap()).filter(
  (type): type is GraphQLObjectType =>
    isObjectType(type) &&
    !type.name.startsWith('__') &&
    type !== schema.getQueryType() &&
    type !== schema.getMutationType(),
)
