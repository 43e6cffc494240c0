/*
 * Claims temporary folders twice within one process, which works since each claim opens its own
 * connection to the lock.
 */
import { mkdtempSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { claimFolder } from './dataFolder'

test('a second server on the same data folder learns which one has it', () => {
  const [one, other] = ['one-', 'other-'].map((name) => mkdtempSync(join(process.env.TEST_FOLDER!, name)))
  expect(claimFolder(one!, 'process 1')).toBeNull()
  // Returns only after the lock's wait of three seconds has run out.
  expect(claimFolder(one!, 'process 2')).toBe('process 1')
  expect(claimFolder(other!, 'process 2')).toBeNull()
})
