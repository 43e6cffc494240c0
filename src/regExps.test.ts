import { readdirSync, readFileSync } from 'node:fs'
import { analyse } from 'scslre'
import { parseSync } from 'vite'
import { expect, test, vi } from 'vitest'

const sources = ['src', 'server'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
    .map((file) => `${folder}/${file}`),
)

/** Every regular expression that stands in a file's code. */
function regExpsIn(file: string): RegExp[] {
  const found: RegExp[] = []
  // The parser makes each one, so there is no need to go through its syntax tree.
  JSON.stringify(parseSync(file, readFileSync(file, 'utf8')).program, (_, value) => {
    if (value instanceof RegExp) found.push(value)
    return value
  })
  return found
}

/** Those that are put together from parts when the server starts, with those of its packages. */
async function regExpsPutTogether(): Promise<RegExp[]> {
  const made: RegExp[] = []
  const construct: ProxyHandler<RegExpConstructor>['construct'] = (target, [pattern, flags]) => {
    const expression = new target(pattern, flags)
    made.push(expression)
    return expression
  }
  vi.stubGlobal('RegExp', new Proxy(RegExp, { construct }))
  await import('../server/rooms')
  vi.unstubAllGlobals()
  return made
}

const isSlow = (expression: RegExp) => analyse(expression).reports.length > 0

/*
 * One long word or run of blanks in a record must not hold up the server, and with it everybody. Where this fails, let
 * the expression begin only where a run begins, as (?<!\s)\s+$ does, and let no two neighbours match the same character.
 */
test('the time that a regular expression takes grows no faster than the text', async () => {
  const slow = sources.flatMap((file) =>
    regExpsIn(file)
      .filter(isSlow)
      .map((expression) => `${file}: ${expression}`),
  )
  expect(slow).toEqual([])
  const made = await regExpsPutTogether()
  expect(made.length).toBeGreaterThan(20)
  expect(made.filter(isSlow)).toEqual([])
})
