/*
 * Reads the folder names beside it and the bare imports in index.ts, and expects both lists to be
 * equal, order included.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

test('the index has one line for each room, in sorted order', () => {
  const folders = readdirSync(import.meta.dirname, { withFileTypes: true }).filter((entry) => entry.isDirectory())
  const imported = readFileSync(`${import.meta.dirname}/index.ts`, 'utf8').match(/(?<=^import '\.\/)[^']+/gm)
  expect(imported).toEqual(folders.map((folder) => folder.name).sort())
})
