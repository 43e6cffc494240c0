import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const derive = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>

export async function hashPassword(password: string) {
  const salt = randomBytes(16)
  return `${salt.toString('base64')}:${(await derive(password, salt, 64)).toString('base64')}`
}

// Compared against when an address is unknown, so that both responses take the same time.
const nobody = hashPassword(randomBytes(16).toString('hex'))

export async function isPassword(password: string, stored: string | undefined) {
  const [salt, hash] = (stored ?? (await nobody)).split(':')
  const expected = Buffer.from(hash!, 'base64')
  const given = await derive(password, Buffer.from(salt!, 'base64'), 64)
  return timingSafeEqual(expected, given) && stored !== undefined
}
