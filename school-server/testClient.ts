import type {SchoolServer} from './SchoolServer'

/** A signed-in program without a screen, for tests of the service. */
export class TestClient {
  constructor(
    readonly url: string,
    private readonly token = '',
  ) {}

  static async signIn({url}: SchoolServer, phone: string): Promise<TestClient> {
    const input = {phone, password: 'school-demo'}
    const {authLogin} = await new TestClient(url).ask(
      'mutation ($input: AuthLoginInput!) {authLogin(input: $input) {access_token}}',
      {input},
    )
    return new TestClient(url, authLogin.access_token)
  }

  /** For people of the sample school who have no password. */
  static async signInWithCode({url}: SchoolServer, phone: string): Promise<TestClient> {
    const stranger = new TestClient(url)
    await stranger.ask(
      'mutation ($input: AuthOtpRequestInput!) {authOtpRequest(input: $input) {resend_after}}',
      {
        input: {phone},
      },
    )
    const {authOtpLogin} = await stranger.ask(
      'mutation ($input: AuthOtpLoginInput!) {authOtpLogin(input: $input) {access_token}}',
      {input: {phone, code: '123456'}},
    )
    return new TestClient(url, authOtpLogin.access_token)
  }

  /** The answer's data. A refusal is thrown as its codes and message. */
  // biome-ignore lint/suspicious/noExplicitAny: each test knows what it asked for
  async ask(query: string, variables = {}): Promise<any> {
    const {data, errors} = await this.post('/graphql', {query, variables}).then(response => response.json())
    if (errors) {
      const [{message, extensions}] = errors
      throw new Error([extensions.code, extensions.errors?.[0].code, message].filter(Boolean).join(' '))
    }
    return data
  }

  /** Sends a mutation, such as `gradeCreate`, and returns the fields that `answer` names. */
  async change(name: string, input: object, answer = '{id}') {
    const type = name[0]!.toUpperCase() + name.slice(1)
    const query = `mutation ($input: ${type}Input!) {${name}(input: $input) ${answer}}`
    return (await this.ask(query, {input}))[name]
  }

  async ownId(): Promise<string> {
    return (await this.ask('{userMine {id}}')).userMine.id
  }

  post(path: string, body: object = {}) {
    return fetch(this.url + path, {method: 'POST', headers: this.headers, body: JSON.stringify(body)})
  }

  get(path: string) {
    return fetch(this.url + path, {headers: this.headers})
  }

  private get headers() {
    return {'content-type': 'application/json', 'x-language': 'en', authorization: `Bearer ${this.token}`}
  }
}
