import {parseArgs} from 'node:util'
import {startSchoolServer} from './SchoolServer'
import {demoAccounts, demoPassword} from './sample/demoAccounts'

const {values} = parseArgs({
  options: {
    port: {type: 'string', default: '4310'},
    host: {type: 'string', default: '127.0.0.1'},
    scale: {type: 'string', default: '1'},
  },
})

startSchoolServer({port: Number(values.port), host: values.host, scale: Number(values.scale)})
  .then(({url}) => {
    console.log(`The school service listens at ${url}. It is for development: never give it real data.\n`)
    console.log(
      `Sign in with a phone number, its e-mail address or a code (123456). Password: ${demoPassword}`,
    )
    for (const {phone, email, who} of demoAccounts) console.log(`  ${phone}  ${email.padEnd(26)}${who}`)
    console.log()
  })
  .catch(error => {
    console.error(
      error.code === 'EADDRINUSE' ? `Port ${values.port} is taken: another service runs there.` : error,
    )
    process.exitCode = 1
  })
