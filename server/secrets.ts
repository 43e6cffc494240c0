import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto'

/*
 * What must not stand readable in the data folder: tax numbers, signed forms, keys of the AI provider. The key is that
 * of SECRETS_KEY, which `main.ts` fills from the data folder when nobody sets it.
 */

const MOMENTARY_KEY = randomBytes(32).toString('base64url')
const serverKey = () => process.env.SECRETS_KEY || MOMENTARY_KEY
const keyBytes = (key: string) => createHash('sha256').update(key).digest()

const CIPHER = 'aes-256-gcm'
const IV_BYTES = 12
const TAG_BYTES = 16

export function encryptBytes(plain: Uint8Array, key = serverKey()): Buffer {
  const iv = randomBytes(IV_BYTES)
  const cipher = createCipheriv(CIPHER, keyBytes(key), iv)
  const body = Buffer.concat([cipher.update(plain), cipher.final()])
  return Buffer.concat([iv, cipher.getAuthTag(), body])
}

/** Nothing when it was encrypted with another key, or changed since. */
export function decryptBytes(sealed: Uint8Array, key = serverKey()): Buffer | null {
  const bytes = Buffer.from(sealed)
  try {
    const decipher = createDecipheriv(CIPHER, keyBytes(key), bytes.subarray(0, IV_BYTES))
    decipher.setAuthTag(bytes.subarray(IV_BYTES, IV_BYTES + TAG_BYTES))
    return Buffer.concat([decipher.update(bytes.subarray(IV_BYTES + TAG_BYTES)), decipher.final()])
  } catch {
    return null
  }
}

export const encrypt = (text: string) => encryptBytes(Buffer.from(text)).toString('base64')
export const decrypt = (sealed: string) => decryptBytes(Buffer.from(sealed, 'base64'))?.toString() ?? null
