/** "Week 5-6 (deload): 2x8": label, detail and text. */
export const WEEK_LINE_PATTERN = /^(week\s*\d+(?:\s*[-–]\s*\d+)?)\s*(?:\(([^)]*)\)\s*)?:\s*(\S.*)$/i

/** "Main lift: squat": a short label and its text. */
export const LABEL_LINE_PATTERN = /^([^:.,]{2,28}):\s+(\S.*)$/

/** The lines of a simple text; null for HTML that says more than lines can. */
export function textToLines(value: string): string[] | null {
  if (!/<[a-z]/i.test(value)) return value.split(/\r?\n/)
  const tags = value.matchAll(/<\/?([a-z][^\s/>]*)/gi)
  if ([...tags].some(([, name = '']) => !/^(p|br)$/i.test(name))) return null
  const text = value.replace(/<br\s*(?:\/\s*)?>|<\/p\s*>/gi, '\n').replace(/<[^<>]*>/g, '')
  return decodeReferences(text).split('\n')
}

/** In a document of its own, where nothing loads and nothing runs. */
function decodeReferences(text: string): string {
  return new DOMParser().parseFromString(text, 'text/html').documentElement.textContent ?? ''
}
