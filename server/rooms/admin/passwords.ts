import { randomBytes } from 'node:crypto'

/** Long enough not to be guessed, short enough to be read out on the phone. */
export const temporaryPassword = () => randomBytes(9).toString('base64url')
