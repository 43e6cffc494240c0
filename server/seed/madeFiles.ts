/*
 * Builds small PNG, PDF, DOCX and WAV files byte by byte, so that seeds need no stored samples for
 * them. The makers return finished bytes and write nothing to disk. Both kinds of PNG meet in
 * pngOf and chunk, and the Word document is a ZIP archive of three texts. Offsets, lengths and
 * checksums are worked out from the content, so a change to a layout must be carried through to
 * the numbers that describe it.
 */
import { crc32, deflateSync } from 'node:zlib'

/**
 * Each channel runs from 0 to 255. Fractions are allowed and are cut off when written into a
 * buffer.
 */
export type Colour = [red: number, green: number, blue: number]

/**
 * A share of 0 gives the first colour and 1 the second: from 120 to 240, a share of 0.25 gives
 * 150. Shares outside that range are not held back.
 */
export const blend = ([r, g, b]: Colour, to: Colour, share: number): Colour => [
  r + (to[0] - r) * share,
  g + (to[1] - g) * share,
  b + (to[2] - b) * share,
]

/** A picture that fades from one colour to another, as PNG. */
export const makePicture = (width: number, height: number, from: Colour, to: Colour) =>
  makePng(width, height, (x, y) => blend(from, to, (x / width + y / height) / 2))

export function makePng(width: number, height: number, colourAt: (x: number, y: number) => Colour): Uint8Array {
  // Each row starts with one filter byte, left at 0 for no filter, followed by three bytes per
  // pixel. A picture of 900 by 600 takes 600 times 2701 bytes.
  const rows = Buffer.alloc(height * (width * 3 + 1))
  for (let y = 0; y < height; y++) {
    // The added 1 steps over the filter byte of the row.
    for (let x = 0; x < width; x++) rows.set(colourAt(x, y), y * (width * 3 + 1) + 1 + x * 3)
  }
  return pngOf(width, height, TRUE_COLOUR, chunk('IDAT', deflateSync(rows)))
}

/** A picture whose pixels name colours of a palette, as PNG. The same one in other colours costs next to nothing. */
export function makeIndexedPng(width: number, height: number, pixels: Uint8Array): (palette: Colour[]) => Uint8Array {
  // One byte per pixel and again one filter byte ahead of each row. Each pixel must be a valid
  // place in any palette passed later.
  const rows = Buffer.alloc(height * (width + 1))
  for (let y = 0; y < height; y++) rows.set(pixels.subarray(y * width, (y + 1) * width), y * (width + 1) + 1)
  // Compressed once and kept by the returned function, which is why another palette is cheap.
  const data = chunk('IDAT', deflateSync(rows))
  // The palette has to stand before the pixel data in the file.
  return (palette) => pngOf(width, height, INDEXED, chunk('PLTE', Buffer.from(palette.flat())), data)
}

/**
 * The format's own numbers for the kind of colour. They are declared below their users, which
 * works because those run only once the module has loaded.
 */
const TRUE_COLOUR = 2
const INDEXED = 3

function pngOf(width: number, height: number, kind: number, ...chunks: Buffer[]) {
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  // Eight bits for each colour, or for each place in the palette.
  header.set([8, kind, 0, 0, 0], 8)
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  return Buffer.concat([signature, chunk('IHDR', header), ...chunks, chunk('IEND', Buffer.alloc(0))])
}

/**
 * The length counts the data alone, while the checksum covers the type and the data. The frame
 * holds both numbers and is split so that one goes before the body and one after.
 */
function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length, 0)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

/** One page with a title and lines of text, as PDF. */
export function makePdf(title: string, lines: string[]): Uint8Array {
  // Brackets delimit a text in PDF and the backslash escapes, so all three need a backslash in
  // front.
  const escaped = (text: string) => text.replace(/[\\()]/g, '\\$&')
  const text = [
    `BT /F1 22 Tf 60 760 Td (${escaped(title)}) Tj /F1 12 Tf 0 -36 Td 18 TL`,
    ...lines.map((line) => `(${escaped(line)}) Tj T*`),
    'ET',
  ].join('\n')
  // An object's number is its place in this list plus one, and references such as 4 0 R are
  // written out by hand. Reordering the list breaks them.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    // Counting characters gives byte positions only because the file is written as Latin-1, one
    // byte each. The same holds for the stream's length.
    const place = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return place
  })
  // Entries must be exactly 20 bytes long, hence the padding and the space before the line break.
  // The first object starts at 9, right after the opening line.
  const table = places.map((place) => `${String(place).padStart(10, '0')} 00000 n \n`).join('')
  const size = objects.length + 1
  // The length is read before the text is appended, so it points to the start of the xref table.
  file += `xref\n0 ${size}\n0000000000 65535 f \n${table}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF`
  return Buffer.from(file, 'latin1')
}

/** Paragraphs as a Word document. */
export function makeDocx(paragraphs: string[]): Uint8Array {
  const types = 'http://schemas.openxmlformats.org/package/2006/content-types'
  const links = 'http://schemas.openxmlformats.org/package/2006/relationships'
  const main = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml'
  const officeDocument = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument'
  const words = 'http://schemas.openxmlformats.org/wordprocessingml/2006/main'
  // The ampersand goes first; otherwise the one in a freshly made &lt; would be escaped again.
  const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')
  const body = paragraphs.map((text) => `<w:p><w:r><w:t>${escaped(text)}</w:t></w:r></w:p>`).join('')
  return makeZip({
    '[Content_Types].xml': `<Types xmlns="${types}"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="${main}"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${links}"><Relationship Id="r1" Type="${officeDocument}" Target="word/document.xml"/></Relationships>`,
    'word/document.xml': `<w:document xmlns:w="${words}"><w:body>${body}</w:body></w:document>`,
  })
}

/** Texts as the files of a ZIP archive, not compressed. */
function makeZip(texts: Record<string, string>): Uint8Array {
  const files: Buffer[] = []
  const directory: Buffer[] = []
  let offset = 0
  for (const [path, text] of Object.entries(texts)) {
    const name = Buffer.from(path)
    const data = Buffer.from(text)
    // Version, flags, method, time and date; then checksum, both sizes and the length of the name.
    const facts = Buffer.alloc(26)
    // These 26 bytes are used twice, in front of the file and in the directory. Flags and method
    // stay 0 for stored data, so both sizes are the same.
    facts.writeUInt16LE(20, 0)
    facts.writeUInt32LE(crc32(data), 10)
    facts.writeUInt32LE(data.length, 14)
    facts.writeUInt32LE(data.length, 18)
    facts.writeUInt16LE(name.length, 22)
    const place = Buffer.alloc(14)
    // Where this file's own header begins, taken before the offset moves on.
    place.writeUInt32LE(offset, 10)
    files.push(Buffer.from('PK\x03\x04', 'latin1'), facts, name, data)
    directory.push(Buffer.from('PK\x01\x02\x14\x00', 'latin1'), facts, place, name)
    // Signature, facts, name and data: with a name of 19 bytes the next file starts 49 bytes plus
    // the data further on.
    offset += 4 + facts.length + name.length + data.length
  }
  const entries = Buffer.concat(directory)
  const end = Buffer.alloc(22)
  end.write('PK\x05\x06', 'latin1')
  end.writeUInt16LE(Object.keys(texts).length, 8)
  end.writeUInt16LE(Object.keys(texts).length, 10)
  end.writeUInt32LE(entries.length, 12)
  // After the last file the offset is also the place where the directory starts.
  end.writeUInt32LE(offset, 16)
  return Buffer.concat([...files, entries, end])
}

const SAMPLE_RATE = 8000

/** A soft tone that rises and falls like a voice, as WAV. */
export function makeSound(seconds: number): Uint8Array {
  const samples = Math.round(seconds * SAMPLE_RATE)
  const header = Buffer.alloc(44)
  header.write('RIFF', 0, 'latin1')
  // The size leaves out the first eight bytes, so 36 of the 44 header bytes count.
  header.writeUInt32LE(36 + samples, 4)
  header.write('WAVEfmt ', 8, 'latin1')
  header.writeUInt32LE(16, 16)
  // One channel of eight bits.
  header.writeUInt16LE(1, 20)
  header.writeUInt16LE(1, 22)
  header.writeUInt32LE(SAMPLE_RATE, 24)
  // Bytes per second equal samples per second, as one sample is one byte.
  header.writeUInt32LE(SAMPLE_RATE, 28)
  header.writeUInt16LE(1, 32)
  header.writeUInt16LE(8, 34)
  header.write('data', 36, 'latin1')
  header.writeUInt32LE(samples, 40)
  // In eight-bit sound 128 is silence, the middle around which the wave swings.
  const sound = Buffer.alloc(samples, 128)
  for (let index = 0; index < samples; index++) {
    const moment = index / SAMPLE_RATE
    // Swells 2.3 times a second between 0 and 30, so samples stay between 98 and 158 and never
    // overflow a byte.
    const loudness = 30 * Math.abs(Math.sin(Math.PI * 2.3 * moment))
    sound[index] = 128 + Math.round(loudness * Math.sin(2 * Math.PI * (170 + 40 * Math.sin(5 * moment)) * moment))
  }
  return Buffer.concat([header, sound])
}
