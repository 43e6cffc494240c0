const startsWith = (bytes: Uint8Array, at: number, text: string) =>
  Buffer.from(bytes.subarray(at, at + text.length)).toString('latin1') === text

/** What kind of video begins with these bytes, whatever its name says; null when it is none. */
export function videoType(start: Uint8Array): string | null {
  if (startsWith(start, 4, 'ftyp')) return startsWith(start, 8, 'qt  ') ? 'video/quicktime' : 'video/mp4'
  // Older recordings of phones and cameras begin without a type of their own.
  if (['moov', 'mdat', 'wide', 'free', 'skip'].some((atom) => startsWith(start, 4, atom))) return 'video/quicktime'
  if (startsWith(start, 0, '\x1aE\xdf\xa3')) {
    return Buffer.from(start.subarray(0, 64)).includes('webm') ? 'video/webm' : 'video/x-matroska'
  }
  return null
}
