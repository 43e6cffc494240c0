import { webLink } from '@/lib/base/links'

/** "DM Sans, Inter," as a list: what stands between the commas. */
export const listOf = (text: string) =>
  text
    .split(',')
    .map((piece) => piece.trim())
    .filter(Boolean)

/** The hook, the body and the call to action, with an empty line between them. */
export function composeCaption({ hook, body, callToAction }: Record<'hook' | 'body' | 'callToAction', string>): string {
  const after = [body, callToAction].filter((part) => part !== '')
  return [hook, ...after].join('\n\n')
}

/** The page that an example was found on; null for anything else, such as a script. */
export const sourceLink = (source: string) => (/^\s*https?:/i.test(source) ? webLink(source) : null)

/** The first characters of a text, without the half of an emoji that would be the last of them. */
export const beginningOf = (text: string, length: number) => text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '')
