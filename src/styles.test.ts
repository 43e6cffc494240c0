/*
 * Searches the source text for class names that the design rules forbid, and checks that cn knows
 * the type scale of index.css.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { cn } from '@/lib/base/classes'

const read = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8')
/**
 * Test files are left out, or the patterns and titles below could be found as offences themselves.
 */
const sources = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' })
  .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
  .map((file) => ({ file, text: read(file) }))

test.each([
  ['a size of the type scale in index.css', /\btext-\[[\d.]+(px|rem|pt)\]/g],
  ['border-field-focus for a focused field', /\bfocus[a-z-]*:border-(ring|primary)\b/g],
  [
    'a div for the columns of a fieldset with a legend: Safari leaves a gap below a flexible one',
    /<fieldset[^>]*\b(flex|grid)\b[^>]*>\s*<legend className="(?!sr-only)/g,
  ],
  [
    'text-background on a status colour, which is a light one in the dark theme',
    /\bbg-(success|warning|info|destructive)(?![\w/-])[^'"`]*\btext-white\b/g,
  ],
  ['the variant touch: for a finger', /pointer-coarse:|\[@media\(hover:none\)\]:/g],
])('classes use %s', (_, banned) => {
  // Each match is listed with its file, so a failure shows where to look.
  const found = sources.flatMap(({ file, text }) => text.match(banned)?.map((match) => `${file}: ${match}`) ?? [])
  expect(found).toEqual([])
})

test('cn treats every name of the type scale as a size, not as a colour', () => {
  const sizes = read('index.css').match(/(?<=--)text-[a-z]+(?=:)/g) ?? []
  // Without this, a pattern that finds no sizes would let the loop pass unchecked.
  expect(sizes).toContain('text-dense')
  for (const size of sizes) expect(cn('text-sm text-primary', size)).toBe(`text-primary ${size}`)
})
