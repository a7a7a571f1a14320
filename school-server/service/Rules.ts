import {readdirSync} from 'node:fs'
import {basename, join} from 'node:path'
import type {SampleSchools} from '../sample/fillSampleSchools'
import type {Random} from '../sample/Random'
import type {Call} from './Call'
import type {School} from './School'
import type {Service} from './Service'
import type {Mutation, ObjectTypes, Query} from './schema.generated'

type Operations<Roots> = {
  readonly [Name in keyof Roots]?: Roots[Name] extends {args: infer Args; answer: infer Answer}
    ? (call: Call, args: Args) => Answer
    : never
}

type Fields<Context> = {
  readonly [Type in keyof ObjectTypes]?: {
    readonly [Field in keyof ObjectTypes[Type]]?: (
      record: ObjectTypes[Type],
      context: Context,
    ) => ObjectTypes[Type][Field]
  }
}

/**
 * How one feature behaves. Every file in `rules/` that exports such an object, named `rules`, is loaded.
 *
 * A change takes over its whole input and overrides the fields that it checks, so that a field that joins the schema
 * later is kept as well: `change(record, {...input, name: filled('name', input.name)})`.
 */
export interface Rules {
  readonly queries?: Operations<Query>
  readonly mutations?: Operations<Mutation>
  /** Fields that are worked out from other records, not stored: `Section.student_count`. */
  readonly computed?: Fields<School>
  /** Fields that depend on the caller: `Conversation.viewer_has_blocked`. */
  readonly perViewer?: Fields<Call>
  /** Actions for tests, at `/control/<name>`, of people and things outside: parents, the clock, the office. */
  // biome-ignore lint/suspicious/noExplicitAny: each control names the shape of what it is given
  readonly controls?: Record<string, (service: Service, given: any) => unknown>
  /** Called every few seconds: sends the posts that are due, drives the buses on. */
  readonly asTimePasses?: (school: School) => void
  /** Adds the records that every school has from its first day. */
  readonly fromTheStart?: (school: School) => void
  /** Adds the feature's records to the sample schools, after those of the files that come before it by name. */
  readonly sample?: (schools: SampleSchools, random: Random) => void
}

type FieldsByName<Context> = Record<string, Record<string, (record: never, context: Context) => unknown>>

/** All features' rules, by the names of the schema. */
export interface AllRules {
  readonly queries: Record<string, (call: Call, args: unknown) => unknown>
  readonly mutations: Record<string, (call: Call, args: unknown) => unknown>
  readonly computed: FieldsByName<School>
  readonly perViewer: FieldsByName<Call>
  readonly controls: NonNullable<Rules['controls']>
  readonly asTimePasses: readonly NonNullable<Rules['asTimePasses']>[]
  readonly fromTheStart: readonly NonNullable<Rules['fromTheStart']>[]
  readonly samples: readonly NonNullable<Rules['sample']>[]
}

export async function loadRules(): Promise<AllRules> {
  const folder = join(import.meta.dirname, '../rules')
  const files = readdirSync(folder, {recursive: true, encoding: 'utf8'})
    .filter(file => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .sort((one, other) => (basename(one) < basename(other) ? -1 : 1))
  const modules = await Promise.all(
    files.map(async file => [file, (await import(/* @vite-ignore */ join(folder, file))).rules] as const),
  )
  // Helpers stand beside the rules, and export none.
  return uniteRules(Object.fromEntries(modules.filter(([_, rules]) => rules)))
}

/** Joins the rules of several files, which are given by the files' names. */
export function uniteRules(files: Readonly<Record<string, Rules>>): AllRules {
  const features = Object.values(files)
  const all = (part: 'queries' | 'mutations' | 'controls') => {
    const owners: Record<string, string> = {}
    for (const [file, rules] of Object.entries(files)) {
      for (const name of Object.keys(rules[part] ?? {})) {
        if (owners[name])
          throw new Error(`${owners[name]} and ${file} both answer ${name}. Keep one of them.`)
        owners[name] = file
      }
    }
    return Object.assign({}, ...features.map(rules => rules[part]))
  }
  return {
    queries: all('queries'),
    mutations: all('mutations'),
    computed: allFields(features, 'computed'),
    perViewer: allFields(features, 'perViewer'),
    controls: all('controls'),
    asTimePasses: features.flatMap(rules => rules.asTimePasses ?? []),
    fromTheStart: features.flatMap(rules => rules.fromTheStart ?? []),
    samples: features.flatMap(rules => rules.sample ?? []),
  }
}

/** Several features may add fields to one type. */
function allFields<Context>(features: readonly Rules[], part: 'computed' | 'perViewer') {
  const types: FieldsByName<Context> = {}
  for (const rules of features) {
    for (const [type, fields] of Object.entries(rules[part] ?? {})) types[type] = {...types[type], ...fields}
  }
  return types
}
