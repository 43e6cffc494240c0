/*
 * Checks the chat's text helpers: labels for files, times and counts, the cutting of links out of
 * a message, and search. Most cases are tables of input and expected result. For search, the typed
 * text is normalised first, and the places found are cut from the original text, which shows that
 * accents and letters of changing length shift no mark.
 */
import { expect, test } from 'vitest'
import { findSearchHits, foldSearchText, messageMatchesSearch, normalizeSearchQuery } from './search'
import {
  attachmentExtension,
  attachmentIconKind,
  attachmentKind,
  formatAttachmentSize,
  formatChatTime,
  messageCountLabel,
  splitLinks,
} from './texts'

// 1536 bytes are 1.5 KB and round up to 2. Megabytes have one decimal below 10 and none from there
// on; 0 is told like a missing size.
test.each([
  [null, ''],
  [0, ''],
  [1023, '1023 B'],
  [1536, '2 KB'],
  [5 * 1024 * 1024, '5.0 MB'],
  [12 * 1024 * 1024, '12 MB'],
])('a file of %s bytes is told as "%s"', (bytes, text) => expect(formatAttachmentSize(bytes)).toBe(text))

// A name without an ending falls back to the URL, which is cut at "?" first, so the dot in "a.b"
// doesn't count.
test.each([
  ['Plan.PDF', null, 'pdf', 'application/pdf', 'document', 'file'],
  ['scan', 'https://x.example/files/table.xlsx?key=a.b', 'xlsx', null, 'spreadsheet', 'file'],
  ['clip.mp4', null, 'mp4', 'video/mp4', 'video', 'video'],
  ['photo.png', null, 'png', 'image/png', 'image', 'image'],
  // No browser shows these, so they stay files.
  ['photo.heic', null, 'heic', 'image/heic', 'image', 'file'],
  ['notes', null, '', null, 'file', 'file'],
  // The dots of a host name are no ending.
  ['scan', 'https://files.example/a1b2', '', null, 'file', 'file'],
])('%s is rendered as what it is', (name, url, extension, mime, icon, kind) => {
  expect(attachmentExtension(name, url)).toBe(extension)
  expect(attachmentIconKind(extension, mime)).toBe(icon)
  expect(attachmentKind('file', mime)).toBe(kind)
})

// Commas, dots and question marks may stand inside an address but not end it, so "?q=1," stops
// after the 1.
test.each([
  ['', []],
  ['No link', ['No link']],
  ['See https://a.example/x.', ['See ', '<https://a.example/x>', '.']],
  ['(HTTP://a.example/?q=1, https://b.example)', ['(', '<HTTP://a.example/?q=1>', ', ', '<https://b.example>', ')']],
  ['javascript:alert(1) "https://a.example"', ['javascript:alert(1) "', '<https://a.example>', '"']],
])('links in "%s" end before the punctuation', (text, pieces) => {
  expect(splitLinks(text).map((piece) => (piece.link ? `<${piece.text}>` : piece.text))).toEqual(pieces)
})

test('times and counts are short', () => {
  // Months count from 0, so 2 is March. The moments are built in local time too, which makes the
  // expected hours hold in any time zone.
  const now = new Date(2026, 2, 3, 20)
  expect(formatChatTime(null)).toBe('')
  expect(formatChatTime(new Date(2026, 2, 3, 9, 5).toISOString(), now)).toBe('09:05')
  expect(formatChatTime(new Date(2026, 2, 2, 23, 5).toISOString(), now)).toBe('Mon 2 Mar 23:05')
  expect([0, 1, 2].map(messageCountLabel)).toEqual(['0 messages', '1 message', '2 messages'])
})

// Hits don't overlap: the next search starts where the last hit ended, so "aaaa" has two of "aa".
// An "ß" is compared as "ss", and a single "s" marks the whole letter once, not twice.
test.each([
  ['Ζήσης Παπάς', ' ζησησ   παπασ ', ['Ζήσης Παπάς']],
  ['Crème brûlée, CREME', 'creme', ['Crème', 'CREME']],
  ['aaaa', 'aa', ['aa', 'aa']],
  // A letter that grows when it is made small keeps its place, and so do the hits behind it.
  ['İstanbul run', 'run', ['run']],
  ['run', 'x', []],
  // What is typed with more letters, or without the accent behind a letter, moves no mark.
  ['Große Straße, Łódź', 'strasse', ['Straße']],
  ['Große Straße, Łódź', 'lodz', ['Łódź']],
  ['Große Straße', 's', ['ß', 'S', 'ß']],
  ['Anna Strauss and Lukasz', 'Strauß', ['Strauss']],
  ['Anna Strauss and Lukasz', 'Łukasz', ['Lukasz']],
  ['Cafe\u0301 run', 'cafe', ['Cafe\u0301']],
])('in "%s" the search for "%s" marks %j', (text, typed, marked) => {
  const hits = findSearchHits(text, normalizeSearchQuery(typed))
  expect(hits.map(([start, end]) => text.slice(start, end))).toEqual(marked)
})

test('a folded text is as long as the text it came from', () => {
  const text = 'Ζήσης, ΠΑΠΆΣ, İz, Strauß, Łódź, ﬁt, e\u0301 💪 Crème’'
  // A character that would not fold to exactly one stays as it is: the lone accent would vanish,
  // so it is kept. The two halves of the emoji pass through unchanged.
  expect(foldSearchText(text)).toBe('ζησησ, παπασ, iz, strauß, łodz, ﬁt, e\u0301 💪 creme’')
  expect(foldSearchText(text)).toHaveLength(text.length)
})

test('a voice note is found by what was said', () => {
  expect(messageMatchesSearch({ body: null, transcript: 'My knee hurts' }, 'knee')).toBe(true)
  expect(messageMatchesSearch({ body: 'Hi', transcript: null }, 'knee')).toBe(false)
})
