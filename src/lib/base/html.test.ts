// @vitest-environment jsdom
import { describe, expect, it } from 'vitest'
import { escapeHtml, isEmptyHtml, plainTextToHtml, toEditorHtml } from './html'
import { sanitizeHtml } from './sanitizeHtml'
import { LABEL_LINE_PATTERN, textToLines, WEEK_LINE_PATTERN } from './textLines'

// The result is compared as exact text, so these cases also fix how the cleaned HTML is written,
// such as the semicolon added after "color: red".
describe('sanitising', () => {
  // Script, style and svg vanish with their contents, while a form loses only its tags and leaves
  // "aSend". A link with a refused address stays as a link without href. In the hidden one the
  // parser turns &#10; into a line break, which browsers ignore inside an address, so it would
  // still run as javascript.
  it.each([
    ['script', '<p>a<script>alert(1)</script></p>', '<p>a</p>'],
    ['handler', '<img src="https://x.test/a.png" onerror="alert(1)">', '<img src="https://x.test/a.png">'],
    ['script address', '<a href="javascript:alert(1)">a</a>', '<a target="_blank" rel="noopener noreferrer">a</a>'],
    [
      'hidden script address',
      '<a href="java&#10;script:alert(1)">a</a>',
      '<a target="_blank" rel="noopener noreferrer">a</a>',
    ],
    ['page as data', '<a href="data:text/html,hi">a</a>', '<a target="_blank" rel="noopener noreferrer">a</a>'],
    ['frame', '<p>a</p><iframe src="https://x.test"></iframe>', '<p>a</p>'],
    ['frame with a page inside', '<iframe srcdoc="<script>alert(1)</script>"></iframe>', ''],
    ['form', '<form action="https://x.test"><input name="password">a<button>Send</button></form>', 'aSend'],
    ['style sheet', '<style>body { display: none }</style><p>a</p>', '<p>a</p>'],
    ['cover over the page', '<p style="position: fixed; inset: 0; color: red">a</p>', '<p style="color: red;">a</p>'],
    ['cover by class', '<p class="fixed inset-0 z-50" id="root">a</p>', '<p>a</p>'],
    ['request by style', '<p style="background: url(https://x.test/seen)">a</p>', '<p>a</p>'],
    ['drawing with script', '<svg><a href="javascript:alert(1)"><text>a</text></a></svg>', ''],
    ['namespace trick', '<math><mtext><table><mglyph><style><img src=x onerror=alert(1)>', ''],
    ['object', '<object data="x.swf"></object><embed src="x.swf"><base href="https://x.test">', ''],
  ])('takes out: %s', async (_attack, html, left) => {
    expect(await sanitizeHtml(html)).toBe(left)
  })

  // Input and expected output are the same string, so a new sample must already be spelled as the
  // sanitiser writes it, or it fails without anything being lost.
  it.each([
    '<h2 style="text-align: center;">Week <span style="color: rgb(220, 38, 38);">one</span></h2>',
    '<p><mark style="background-color: rgb(254, 240, 138);">Now</mark> <strong>bold</strong> <u>line</u> <s>gone</s></p>',
    '<ul><li><p>One</p></li></ul><ol start="3"><li><p>Two</p></li></ol>',
    '<img src="/api/media/raw/a.png" alt="Plate">',
    '<table><tbody><tr><td colspan="2">1</td></tr></tbody></table>',
  ])('keeps what the editor writes: %s', async (html) => expect(await sanitizeHtml(html)).toBe(html))
})

// Neighbouring lines that start with a dash share one list, and the next plain line closes it. The
// lone "<" in "a < b" opens no tag, so the text is escaped.
it('shows plain notes as paragraphs and lists, and leaves HTML alone', () => {
  expect(plainTextToHtml('Warm up\n- squats\n- lunges\nCool down')).toBe(
    '<p>Warm up</p><ul><li><p>squats</p></li><li><p>lunges</p></li></ul><p>Cool down</p>',
  )
  expect(plainTextToHtml('<p>Hi</p>')).toBe('<p>Hi</p>')
  expect(plainTextToHtml('a < b')).toBe('<p>a &lt; b</p>')
  expect(escapeHtml('a<b & c>d')).toBe('a&lt;b &amp; c&gt;d')
})

// "<target ->" has both angle brackets, and as HTML it would be swallowed as an unknown tag. A
// blank line is kept as an empty paragraph.
it('loses no word of a plain note that only looks like HTML', () => {
  expect(toEditorHtml('stop if RIR <target -> next set')).toBe('<p>stop if RIR &lt;target -&gt; next set</p>')
  expect(toEditorHtml('one\n\ntwo')).toBe('<p>one</p><p></p><p>two</p>')
  expect(toEditorHtml('now <strong>this</strong>')).toBe('now <strong>this</strong>')
})

// Plain spaces count as nothing, but a non-breaking space or an image without text counts as
// content.
it.each([
  ['<p></p>', true],
  ['<p>  </p>', true],
  ['<p>&nbsp;</p>', false],
  ['<img src="/plate.png">', false],
  [null, true],
])('%s is empty: %s', (html, isEmpty) => expect(isEmptyHtml(html)).toBe(isEmpty))

// A closing paragraph tag ends its line, which is why the lists finish with an empty text. Null
// tells that the value holds other markup and can't be shown as plain lines.
it.each([
  ['a\r\nb', ['a', 'b']],
  ['<p>A</p><p>B</p>', ['A', 'B', '']],
  ['<p>Tom &amp; Jerry<br />x</p>', ['Tom & Jerry', 'x', '']],
  ['<p><strong>A</strong></p>', null],
  ['<pre>A</pre>', null],
])('lines of %s', (value, lines) => expect(textToLines(value)).toEqual(lines))

// Dropping the whole match leaves three groups: week, bracketed name and the rest. The name is
// undefined without brackets, and a line with nothing after the colon doesn't match.
it.each([
  ['Week 1: 3x10 at 60%', ['Week 1', undefined, '3x10 at 60%']],
  ['week 5-6 (deload): 2x8', ['week 5-6', 'deload', '2x8']],
  ['Week1:x', ['Week1', undefined, 'x']],
  ['WEEK 2 (Volume) : 4x8', ['WEEK 2', 'Volume', '4x8']],
  ['Weeks 1: x', null],
  ['Week 2:', null],
])('week line %s', (line, parts) => expect(WEEK_LINE_PATTERN.exec(line)?.slice(1) ?? null).toEqual(parts))

// A one-letter label, a missing space after the colon or a comma before it keeps a line from being
// split.
it.each([
  ['Goal: strength', ['Goal', 'strength']],
  ['Main lift: squat', ['Main lift', 'squat']],
  ['A: b', null],
  ['Note:no space', null],
  ['Sets, reps: 3x10', null],
])('label line %s', (line, parts) => expect(LABEL_LINE_PATTERN.exec(line)?.slice(1) ?? null).toEqual(parts))
