import {parseArgs} from 'node:util'
import {startSchoolServer} from './SchoolServer'
import {signInHelp} from './signInHelp'

const {values} = parseArgs({
  options: {
    port: {type: 'string', default: '4310'},
    host: {type: 'string', default: '127.0.0.1'},
    scale: {type: 'string', default: '1'},
  },
})

startSchoolServer({port: Number(values.port), host: values.host, scale: Number(values.scale)})
  .then(({url, close}) => {
    for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, close)
    console.log(`The school service listens at ${url}. It is for development: never give it real data.\n`)
    console.log(`${signInHelp}\n`)
  })
  .catch(error => {
    console.error(
      error.code === 'EADDRINUSE' ? `Port ${values.port} is taken: another service runs there.` : error,
    )
    process.exitCode = 1
  })
