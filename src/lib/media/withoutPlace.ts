/*
 * Phones write into a photo where it was taken, and cameras who owns them. The same bytes without that: only how the
 * picture is to be turned stays, and its colours.
 */

type Bytes = Uint8Array<ArrayBuffer>

const textAt = (bytes: Bytes, at: number, length: number) => String.fromCharCode(...bytes.subarray(at, at + length))
const viewOf = (bytes: Bytes) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)

/** The parts of the picture to keep, or null for one that can't be read. */
export function withoutPlace(bytes: Bytes): Bytes[] | null {
  try {
    if (bytes[0] === 0xff && bytes[1] === 0xd8) return jpegParts(bytes)
    if (textAt(bytes, 1, 3) === 'PNG') return pngParts(bytes)
    if (textAt(bytes, 8, 4) === 'WEBP') return webpParts(bytes)
    return textAt(bytes, 0, 3) === 'GIF' ? [bytes] : null
  } catch (error) {
    // It ends in the middle of a part.
    if (error instanceof RangeError) return null
    throw error
  }
}

const [START_OF_SCAN, END, EXIF_OR_XMP, COLOURS, CAPTION, COMMENT] = [0xda, 0xd9, 0xe1, 0xe2, 0xed, 0xfe]

function jpegParts(bytes: Bytes): Bytes[] | null {
  const view = viewOf(bytes)
  const kept: Bytes[] = []
  let turn = UPRIGHT
  let at = 2
  // What follows the end is a second picture or a clip, with a place of its own.
  while (view.getUint8(at + 1) !== END) {
    if (view.getUint8(at) !== 0xff) return null
    const marker = view.getUint8(at + 1)
    let end = at + 2 + view.getUint16(at + 2)
    if (marker === START_OF_SCAN) end = endOfScan(bytes, end)
    const part = bytes.subarray(at, end)
    const isColours = marker === COLOURS && textAt(part, 4, 3) === 'ICC'
    if (marker === EXIF_OR_XMP && textAt(part, 4, 4) === 'Exif') turn = turnIn(part.subarray(10))
    if (![EXIF_OR_XMP, COLOURS, CAPTION, COMMENT].includes(marker) || isColours) kept.push(part)
    at = end
  }
  return [bytes.subarray(0, 2), ...(turn === UPRIGHT ? [] : [exifWith(turn)]), ...kept, bytes.subarray(at, at + 2)]
}

/** The next marker. 0 after 0xff is a byte of the picture, and 0xd0 to 0xd7 only divide it. */
function endOfScan(bytes: Bytes, from: number): number {
  let at = bytes.indexOf(0xff, from)
  while (at >= 0 && (bytes[at + 1] === 0 || (bytes[at + 1]! >= 0xd0 && bytes[at + 1]! <= 0xd7)))
    at = bytes.indexOf(0xff, at + 2)
  if (at < 0) throw new RangeError('The picture has no end')
  return at
}

const UPRIGHT = 1
const TURN_TAG = 0x0112

/** How a viewer has to turn the picture, by its Exif data. */
function turnIn(exif: Bytes): number {
  const view = viewOf(exif)
  const isLittle = textAt(exif, 0, 2) === 'II'
  const first = view.getUint32(4, isLittle)
  for (let at = first + 2; at < first + 2 + 12 * view.getUint16(first, isLittle); at += 12)
    if (view.getUint16(at, isLittle) === TURN_TAG) return view.getUint16(at + 8, isLittle)
  return UPRIGHT
}

/** Exif data that hold nothing else. */
function exifWith(turn: number): Bytes {
  const head = [0xff, EXIF_OR_XMP, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0]
  const oneEntry = [0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, turn, 0, 0, 0, 0, 0, 0]
  return new Uint8Array([...head, ...oneEntry])
}

function pngParts(bytes: Bytes): Bytes[] | null {
  const view = viewOf(bytes)
  const kept = [bytes.subarray(0, 8)]
  for (let at = 8; at < bytes.length; ) {
    const kind = textAt(bytes, at + 4, 4)
    const end = at + 12 + view.getUint32(at)
    if (kind === 'eXIf' && turnIn(bytes.subarray(at + 8, end)) !== UPRIGHT) return null
    if (!['eXIf', 'tEXt', 'zTXt', 'iTXt'].includes(kind)) kept.push(bytes.subarray(at, end))
    if (kind === 'IEND') break
    at = end
  }
  return kept
}

/** Of the first part's flags: it has Exif or XMP data. */
const HAS_DATA = 0b1100

function webpParts(bytes: Bytes): Bytes[] | null {
  const view = viewOf(bytes)
  const head = bytes.slice(0, 12)
  const kept = [head]
  for (let at = 12; at + 8 <= bytes.length; ) {
    const kind = textAt(bytes, at, 4)
    const size = view.getUint32(at + 4, true)
    const end = at + 8 + size + (size % 2)
    const part = bytes.slice(at, end)
    if (kind === 'VP8X') part[8]! &= ~HAS_DATA
    const exif = part.subarray(textAt(part, 8, 4) === 'Exif' ? 14 : 8)
    if (kind === 'EXIF' && turnIn(exif) !== UPRIGHT) return null
    if (kind !== 'EXIF' && kind !== 'XMP ') kept.push(part)
    at = end
  }
  const size = kept.reduce((sum, part) => sum + part.length, 0)
  viewOf(head).setUint32(4, size - 8, true)
  return kept
}
