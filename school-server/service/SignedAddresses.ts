import {createHmac, randomBytes} from 'node:crypto'
import type {Clock} from './Clock'

const lifeSeconds = 15 * 60

/** Addresses at which anybody may read or write one file for a quarter of an hour. */
export class SignedAddresses {
  private readonly secret = randomBytes(32)

  constructor(private readonly clock: Clock) {}

  sign(method: 'GET' | 'PUT', address: string): string {
    const url = new URL(address)
    url.searchParams.set('X-Amz-Date', this.clock.instant().replace(/[-:]|\.\d+/g, ''))
    url.searchParams.set('X-Amz-Expires', String(lifeSeconds))
    url.searchParams.set('X-Amz-Signature', this.signature(method, url))
    return url.href
  }

  isValid(method: string, url: URL): boolean {
    const signedAt = url.searchParams.get('X-Amz-Date') ?? ''
    const oldest = this.clock.inSeconds(-lifeSeconds).replace(/[-:]|\.\d+/g, '')
    return signedAt > oldest && url.searchParams.get('X-Amz-Signature') === this.signature(method, url)
  }

  private signature(method: string, {pathname, searchParams}: URL) {
    return createHmac('sha256', this.secret)
      .update(`${method} ${pathname} ${searchParams.get('X-Amz-Date')}`)
      .digest('hex')
  }
}
