import {demoAccounts, demoPassword} from './sample/demoAccounts'

export const signInHelp = [
  `Sign in with a phone number, its e-mail address or a code (123456). Password: ${demoPassword}`,
  ...demoAccounts.map(({phone, email, who}) => `  ${phone}  ${email.padEnd(28)}${who}`),
].join('\n')
