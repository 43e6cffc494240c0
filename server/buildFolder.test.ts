import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { resolveConfig } from 'vite'
import { expect, test, vi } from 'vitest'
import { readSettings } from './settings'

test('a build goes only into a folder of its own: it would empty any other', async () => {
  const folder = mkdtempSync(join(process.env.TEST_FOLDER!, 'build-'))
  const configure = (name: string) => {
    process.env.BUILD_DIR = join(folder, name)
    return resolveConfig({}, 'build')
  }
  mkdirSync(join(folder, 'empty'))
  mkdirSync(join(folder, 'earlier', 'assets'), { recursive: true })
  for (const own of ['missing', 'empty', 'earlier']) expect((await configure(own)).build.outDir).toContain(own)
  mkdirSync(join(folder, 'data'))
  writeFileSync(join(folder, 'data', 'practice.db'), '')
  await expect(configure('data')).rejects.toThrow('holds other files')
  // Before the first start nothing lies there yet.
  vi.stubEnv('DATA_DIR', join(folder, 'missing'))
  await expect(configure('missing')).rejects.toThrow('outside BUILD_DIR')
  expect(readSettings({ DATA_DIR: 'dist/data' })).toEqual([expect.stringContaining('outside BUILD_DIR')])
})
