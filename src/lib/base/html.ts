/** Notes are stored as plain text or as the HTML of the rich-text editor. Here is how to tell and to turn one into the other. */

/** A text that begins with one of these was written in the rich-text editor. */
export const HTML_BLOCK_START = /^\s*<(p|h[1-6]|ul|ol|li|blockquote|pre|img|figure|div|table)[\s>/]/i

/** Tags that notes can hold. "Stop if RIR <target -> next set" has none of them. */
const NOTE_TAG =
  /<\/?(p|br|h[1-6]|ul|ol|li|strong|b|em|i|u|s|del|strike|sub|sup|mark|span|a|blockquote|pre|code|hr|img|figure|div|table|thead|tbody|tr|t[dh])(\s[^<>]*)?\/?>/i

/** For text between tags, not for attributes. */
export const escapeHtml = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')

/** Whether there is nothing to see: no text and no picture. */
export const isEmptyHtml = (html: string | null | undefined) =>
  !html || (!/<img\s/i.test(html) && html.replace(/<[^<>]*>/g, '').trim() === '')

/** Notes as HTML to show: lines become paragraphs, lines behind a dash a list. Sanitise the result before showing it. */
export function plainTextToHtml(text: string): string {
  if (HTML_BLOCK_START.test(text)) return text
  let html = ''
  let items = ''
  const endList = () => {
    if (items) html += `<ul>${items}</ul>`
    items = ''
  }
  for (const line of text.split('\n')) {
    const item = /^\s*[-*•]\s(.*)$/.exec(line)?.[1]
    if (item !== undefined) {
      items += `<li><p>${escapeHtml(item.trim())}</p></li>`
      continue
    }
    endList()
    if (line.trim()) html += `<p>${escapeHtml(line.trim())}</p>`
  }
  endList()
  return html
}

/** Notes as the rich-text editor loads them: each line of a plain text is a paragraph. */
export function toEditorHtml(value: string | null | undefined): string {
  if (!value || NOTE_TAG.test(value)) return value ?? ''
  return value
    .split('\n')
    .map((line) => `<p>${escapeHtml(line)}</p>`)
    .join('')
}
