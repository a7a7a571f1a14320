import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {demoPassword} from '../school-server/sample/demoAccounts'

const query = 'mutation AuthLogin($input: AuthLoginInput!) {authLogin(input: $input) {access_token}}'

/** Leaves the page as the next start of the program finds it for a signed-in person. */
export async function signIn(page: Page, school: SchoolServer, phone: string) {
  const answer = await fetch(`${school.url}/graphql`, {
    method: 'POST',
    headers: {'content-type': 'application/json'},
    body: JSON.stringify({
      operationName: 'AuthLogin',
      query,
      variables: {input: {phone, password: demoPassword}},
    }),
  })
  const {data, errors} = await answer.json()
  if (errors) throw new Error(`${phone} cannot sign in: ${errors[0].message}`)

  // Any small file at the program's address will do: the storage belongs to the address, not to a page.
  await page.goto('/metadata.json')
  await page.evaluate(token => localStorage.setItem('secure.auth_token', token), data.authLogin.access_token)
}
