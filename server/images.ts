import { open } from 'node:fs/promises'

export interface Kind {
  type: string
  extension: string
  /** The bytes that such files begin with, as text; a dot stands for any. */
  begins: string
}

const KINDS: Kind[] = [
  { type: 'image/png', extension: 'png', begins: '\x89PNG\r\n\x1a\n' },
  { type: 'image/jpeg', extension: 'jpg', begins: '\xff\xd8\xff' },
  { type: 'image/gif', extension: 'gif', begins: 'GIF8' },
  { type: 'image/webp', extension: 'webp', begins: 'RIFF....WEBP' },
]

/** What kind of picture a file holds, judged by its first bytes and not by what it is called. */
export async function imageKind(path: string): Promise<Kind | undefined> {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(16), 0, 16, 0)
    return imageKindOf(buffer.subarray(0, bytesRead))
  } finally {
    await file.close()
  }
}

export function imageKindOf(bytes: Uint8Array): Kind | undefined {
  const start = Buffer.from(bytes.subarray(0, 16)).toString('latin1')
  return KINDS.find(({ begins }) => [...begins].every((byte, at) => byte === '.' || byte === start[at]))
}
