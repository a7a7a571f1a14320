/** Read from the left: `?` may be null, `[]` a list of that. So `[]?` is a list, or null in its place. */
type Marks = `${'' | '?'}${'' | '[]' | '[][]'}${'' | '?'}`

/** `flag` is true or false; `json` is an object that is kept as it came. */
type Scalar = 'text' | 'int' | 'float' | 'flag' | 'json'

/** An enumeration by its name; its words stand apart, since few need them. */
export type Enumeration = keyof typeof import('#/api/words.generated').words

/** The members of a record in their order. `...StudentFields` stands for the members of that fragment. */
export type Fields = {readonly [key: string]: Kind}

/** How a value is built: what reads, writes, compares and hashes it goes by this. */
export type Kind = `${Scalar | Enumeration}${Marks}` | Fields | readonly [Fields, Marks]

/** One request that the server understands, as made from its GraphQL document. */
export type Operation<Reply, Variables> = {
  readonly name: string
  readonly kind: 'query' | 'mutation'
  /** The one field that is asked for, and the key of the reply's value. */
  readonly root: string
  /** The variables with their types, and how the root field takes them; both as GraphQL writes them. */
  readonly signature: string
  readonly arguments: string
  readonly variables: Fields
  readonly reply: Kind
  /** Never set: carries the two types. */
  readonly types?: (variables: Variables) => Reply
}

export type Query<Reply, Variables> = Operation<Reply, Variables> & {readonly kind: 'query'}
export type Mutation<Reply, Variables> = Operation<Reply, Variables> & {readonly kind: 'mutation'}

export type JsonObject = {readonly [key: string]: unknown}

/**
 * The fields that a record has and the input that changes it lacks. Nobody would send them, so that giving one does
 * not compile: `school.graphql` has to name it in the input as well.
 */
export type NotSent<Name extends string> = {readonly [Field in Name]?: undefined}
