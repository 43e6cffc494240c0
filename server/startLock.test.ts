import { spawnSync } from 'node:child_process'
import { mkdtempSync, utimesSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { expect, test } from 'vitest'

/** What a command does that finds this lock: it works, or waits. */
function outcomeWith(lock: string, ageInSeconds: number) {
  const cwd = mkdtempSync(join(process.env.TEST_FOLDER!, 'lock-'))
  const file = join(cwd, '.preparing')
  writeFileSync(file, lock)
  const takenAt = Date.now() / 1000 - ageInSeconds
  utimesSync(file, takenAt, takenAt)
  const script = `import { onceForAll } from ${JSON.stringify(resolve('scripts/prepare.mjs'))}
    onceForAll(() => true, () => console.log('Works'))`
  const args = ['--input-type=module', '--eval', script]
  return spawnSync(process.execPath, args, { cwd, timeout: 3000, encoding: 'utf8' }).stdout.split(/\s/)[0]
}

test.each([
  ['of a command at work', String(process.pid), 0, 'Waiting'],
  ['that is just being written', '', 0, 'Waiting'],
  ['that a full disk left empty', '', 60, 'Works'],
  ['from before the machine was started, whose number another program has', String(process.pid), 1e9, 'Works'],
])('a lock %s', (_, lock, age, outcome) => expect(outcomeWith(lock, age)).toBe(outcome))
