import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { inTurn } from './inTurn'

const derive = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>

/** Files are read in the same four threads. */
const passwordInTurn = inTurn(2)

/** Of those who wait, one of each address gets a turn. */
export async function hashPassword(password: string, address = '') {
  const salt = randomBytes(16)
  const hash = await passwordInTurn(address, () => derive(password, salt, 64))
  return `${salt.toString('base64')}:${hash.toString('base64')}`
}

// Compared against when an address is unknown, so that both responses take the same time.
const nobody = hashPassword(randomBytes(16).toString('hex'))

export async function isPassword(password: string, stored: string | undefined, address = '') {
  const [salt, hash] = (stored ?? (await nobody)).split(':')
  const expected = Buffer.from(hash!, 'base64')
  const given = await passwordInTurn(address, () => derive(password, Buffer.from(salt!, 'base64'), 64))
  return timingSafeEqual(expected, given) && stored !== undefined
}
