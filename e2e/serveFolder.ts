import {readdirSync, readFileSync, statSync} from 'node:fs'
import {createServer} from 'node:http'
import type {AddressInfo} from 'node:net'
import path from 'node:path'
import {gzipSync} from 'node:zlib'

const contentTypes: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
  '.ico': 'image/x-icon',
}

interface FolderServer {
  readonly url: string
  readonly close: () => void
}

interface ServingOptions {
  /** As servers on the Internet do it: compressed, and files with the mark of their content are fetched only once. */
  readonly isFrugal?: boolean
}

/** The headers that README.md recommends, here for school services on this machine. */
const headers = Object.fromEntries(
  readFileSync('README.md', 'utf8')
    .match(/```http\n([^`]+)\n```/)![1]!
    .replaceAll('https://api.school.example', 'http://127.0.0.1:*')
    .split('\n')
    .map(line => line.split(/: (.*)/)),
)

/** Serves a built program from memory, so that a later build does not change it; unknown paths are its pages. */
export async function serveFolder(
  folder: string,
  {isFrugal = false}: ServingOptions = {},
): Promise<FolderServer> {
  const files = new Map<string, Buffer>()
  for (const name of readdirSync(folder, {recursive: true, encoding: 'utf8'})) {
    const file = path.join(folder, name)
    if (!statSync(file).isFile()) continue
    const content = readFileSync(file)
    files.set(`/${name.replaceAll(path.sep, '/')}`, isFrugal ? gzipSync(content) : content)
  }

  const server = createServer((request, response) => {
    const {pathname} = new URL(request.url ?? '/', 'http://program')
    const asked = decodeURIComponent(pathname)
    const name = files.has(asked) ? asked : '/index.html'
    // A missing file that was answered with the page would hide the mistake.
    if (name !== asked && path.extname(asked)) return response.writeHead(404).end()
    response.writeHead(200, {
      ...(name === '/index.html' && headers),
      'content-type': contentTypes[path.extname(name)] ?? 'application/octet-stream',
      ...(isFrugal && {'content-encoding': 'gzip'}),
      ...(isFrugal && name !== '/index.html' && {'cache-control': 'max-age=31536000'}),
    })
    response.end(files.get(name))
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close() {
      server.closeAllConnections()
      server.close()
    },
  }
}
