/*
 * Builds tiny JPEG, PNG and WebP files byte by byte, with the word PLACE wherever a location could
 * hide, and checks what `withoutPlace` leaves of them. The pictures can't be displayed; they have
 * just the structure that the parser walks through. The `turn` given to each builder ends up in
 * its Exif data and decides whether a file is cleaned or refused.
 */
import { expect, test } from 'vitest'
import { withoutPlace } from './withoutPlace'

type Part = string | number[]
/**
 * Strings become one byte per character and arrays go in as they are, so text and raw bytes can be
 * mixed.
 */
const bytesOf = (...parts: Part[]) =>
  new Uint8Array(parts.flatMap((part) => (typeof part === 'string' ? [...part].map((one) => one.charCodeAt(0)) : part)))
const textOf = (parts: Uint8Array[] | null) => parts?.map((part) => String.fromCharCode(...part)).join('')

/** Little-endian, with how to turn the picture, and a place behind it. */
const exif = (turn: number) =>
  bytesOf('II', [42, 0, 8, 0, 0, 0, 1, 0, 0x12, 1, 3, 0, 1, 0, 0, 0, turn, 0, 0, 0, 0, 0, 0, 0], 'PLACE')

/**
 * A JPEG length counts its own two bytes, hence the + 2. The high byte is fixed at 0, so the data
 * must stay within 253 bytes.
 */
const segment = (marker: number, ...parts: Part[]) => {
  const data = [...bytesOf(...parts)]
  return [0xff, marker, 0, data.length + 2, ...data]
}
/**
 * The first scan holds 0xff 0 and 0xff 0xd3, which must not be taken for the start of a new part.
 * ICC_PROFILE and MPF share the marker 0xe2, and only the first may stay. The clip after 0xff 0xd9
 * must go.
 */
const jpeg = (turn: number) =>
  bytesOf(
    [0xff, 0xd8],
    segment(0xe0, 'JFIF'),
    segment(0xe1, 'Exif', [0, 0, ...exif(turn)]),
    segment(0xe1, 'http://ns.adobe.com/xap/1.0/ PLACE'),
    segment(0xe2, 'ICC_PROFILE'),
    segment(0xe2, 'MPF PLACE'),
    segment(0xed, 'Photoshop PLACE'),
    segment(0xda, 'scan'),
    [1, 0xff, 0, 2, 0xff, 0xd3, 3],
    segment(0xda, 'second scan'),
    [4, 0xff, 0xd9],
    'A clip with its PLACE',
  )

/**
 * A PNG length counts the data alone. The four 9s fill the place of the checksum, which `pngParts`
 * copies without checking.
 */
const chunk = (kind: string, ...parts: Part[]) => {
  const data = [...bytesOf(...parts)]
  return [0, 0, 0, data.length, ...bytesOf(kind), ...data, 9, 9, 9, 9]
}
const png = (turn: number) =>
  bytesOf(
    [0x89],
    'PNG\r\n\x1a\n',
    chunk('IHDR', 'size'),
    chunk('eXIf', [...exif(turn)]),
    chunk('iTXt', 'PLACE'),
    chunk('IDAT', 'pixels'),
    chunk('IEND'),
  )

/**
 * Odd data get a padding byte that the size leaves out; the 31 bytes of `exif` are such a case.
 */
const riff = (kind: string, ...parts: Part[]) => {
  const data = [...bytesOf(...parts)]
  return [...bytesOf(kind), data.length, 0, 0, 0, ...data, ...(data.length % 2 ? [0] : [])]
}
/**
 * The flags 0b11100 announce Exif and XMP among others; with those two cleared 0b10000 is left,
 * the \x10 expected below.
 */
const webp = (turn: number) =>
  bytesOf(
    'RIFF',
    [99, 0, 0, 0],
    'WEBP',
    riff('VP8X', [0b11100, 0, 0, 0]),
    riff('VP8 ', 'pixels'),
    riff('EXIF', [...exif(turn)]),
    riff('XMP ', 'PLACE'),
  )

test.each([
  ['JPEG', jpeg(1), ['JFIF', 'ICC_PROFILE', 'second scan\x04\xff\xd9']],
  ['PNG', png(1), ['IHDRsize', 'IDATpixels', 'IEND']],
  ['WebP', webp(1), ['VP8X\x04\0\0\0\x10', 'VP8 \x06\0\0\0pixels']],
])('a %s loses the place where it was taken, and nothing that is seen', (_, picture, seen) => {
  const left = textOf(withoutPlace(picture))!
  expect(left).not.toContain('PLACE')
  for (const part of seen) expect(left).toContain(part)
  // Cleaning a cleaned picture changes nothing.
  expect(textOf(withoutPlace(bytesOf(left)))).toBe(left)
})

test('a photo that was taken upright is still turned', () => {
  const [start, turned] = withoutPlace(jpeg(6))!
  expect(textOf([start!, turned!])).toContain('\xff\xd8\xff\xe1\0\x22Exif\0\0MM\0*')
  // The turn is followed by six zero bytes in the rewritten Exif part, so it is the seventh byte
  // from the end.
  expect(turned!.at(-7)).toBe(6)
  // These are drawn anew, the way they are shown.
  expect([withoutPlace(png(6)), withoutPlace(webp(6)), withoutPlace(jpeg(1).subarray(0, 60))]).toEqual([
    null,
    null,
    null,
  ])
})
