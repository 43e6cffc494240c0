/*
 * Holds the documentation against the code, so that a renamed file, identifier or setting makes a
 * test fail. The source folders are listed and their words collected once at load; the tests then
 * extract names from the Markdown with regular expressions and look them up.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'

const root = join(import.meta.dirname, '..')
const sources = ['src', 'server', 'tests', 'scripts'].flatMap((folder) =>
  readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file}`),
)
/**
 * This test file is left out, or a name that only it mentions would count as present.
 */
const words = new Set(
  sources
    .filter((file) => /\.(tsx?|mjs|css)$/.test(file) && !file.endsWith('docs.test.ts'))
    .flatMap((file) => readFileSync(join(root, file), 'utf8').match(/[\w$]+/g) ?? []),
)
const isPath = (span: string) => /^[\w.-]+(\/[\w.-]+)*\.(tsx?|mjs|css|md)$/.test(span)
/**
 * A path may be shortened from the left: admin/useAccounts.ts is found as
 * src/hooks/admin/useAccounts.ts. The slash in front prevents a match in the middle of a file
 * name.
 */
const isThere = (path: string) => existsSync(join(root, path)) || sources.some((file) => file.endsWith(`/${path}`))

test.each(['README.md', 'docs/architecture.md', 'docs/kit.md'])('what %s names in the code is there', (document) => {
  const text = readFileSync(join(root, document), 'utf8')
  const spans = [...text.matchAll(/(?<!`)`([^`\n]+)`/g)].map((match) => match[1]!)
  // Takes the leading identifier, with or without an opening angle bracket. It needs a lower-case
  // letter after its first character, so names wholly in capitals are passed over.
  const names = spans
    .filter((span) => !isPath(span))
    .flatMap((span) => /^<?([A-Za-z]\w*[a-z]\w*)(?=$|[(<> .])/.exec(span)?.[1] ?? [])
  const missing = [
    ...spans.filter((span) => isPath(span) && !isThere(span)),
    ...names.filter((name) => !words.has(name)),
  ]
  expect(missing).toEqual([])
})

test('every example that the kit names to copy from uses what its row is about', () => {
  const rows = readFileSync(join(root, 'docs/kit.md'), 'utf8').matchAll(/^\| .+? \| (.+) \| `([\w./-]+)` \|$/gm)
  const wrong = [...rows].filter(([, take, example]) => {
    // An example that matches no file makes join throw, which fails the test as well.
    const code = readFileSync(join(root, sources.find((file) => `/${file}`.endsWith(`/${example}`))!), 'utf8')
    // One of the names in the middle cell is enough.
    return ![...take!.matchAll(/`<?([\w-]+)/g)].some(([, name]) => code.includes(name!))
  })
  expect(wrong.map(([row]) => row)).toEqual([])
})

test('the README has every setting that the server and the build read', () => {
  const readme = readFileSync(join(root, 'README.md'), 'utf8')
  const code = sources
    .filter((file) => /^(src|server)\/.*(?<!\.test)\.tsx?$/.test(file) && !file.includes('testing'))
    .map((file) => readFileSync(join(root, file), 'utf8'))
    .join('\n')
  const settings = new Set(code.match(/(?<=process\.env\.)[A-Z_]+|(?<=import\.meta\.env\.)VITE_[A-Z_]+/g))
  settings.delete('NODE_ENV')
  // Guards the search itself: if the patterns stopped matching, the empty set would pass the next
  // check.
  expect(settings.size).toBeGreaterThan(10)
  expect([...settings].filter((name) => !readme.includes(`\`${name}\``))).toEqual([])
})
