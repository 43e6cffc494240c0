/*
 * Runs the project's Vite configuration against throwaway folders, to see which ones it accepts as
 * the target of a build. `BUILD_DIR` is set in the environment before each configuration is
 * resolved, since the configuration takes its folder from there.
 */
import { mkdirSync, mkdtempSync, readdirSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { build, resolveConfig } from 'vite'
import { expect, test, vi } from 'vitest'
import { readSettings } from './settings'

test('a build goes only into a folder of its own: it would empty any other', async () => {
  const folder = mkdtempSync(join(process.env.TEST_FOLDER!, 'build-'))
  const configure = (name: string) => {
    process.env.BUILD_DIR = join(folder, name)
    return resolveConfig({}, 'build')
  }
  mkdirSync(join(folder, 'empty'))
  // Not empty, yet accepted: an `assets` folder is what a build leaves behind.
  mkdirSync(join(folder, 'earlier', 'assets'), { recursive: true })
  for (const own of ['missing', 'empty', 'earlier']) expect((await configure(own)).build.outDir).toContain(own)
  mkdirSync(join(folder, 'data'))
  writeFileSync(join(folder, 'data', 'practice.db'), '')
  await expect(configure('data')).rejects.toThrow('holds other files')
  // Before the first start nothing lies there yet.
  vi.stubEnv('DATA_DIR', join(folder, 'missing'))
  // The loop above accepted this same path. It is refused now only because `DATA_DIR` names it
  // too.
  await expect(configure('missing')).rejects.toThrow('outside BUILD_DIR')
  expect(readSettings({ DATA_DIR: 'dist/data' })).toEqual([expect.stringContaining('outside BUILD_DIR')])
})

test('a build that stops half-way leaves its folder to the next one', async () => {
  const root = mkdtempSync(join(process.env.TEST_FOLDER!, 'stopped-'))
  process.env.BUILD_DIR = join(root, 'site')
  mkdirSync(join(root, 'public'))
  for (const file of ['index.html', 'public/icon.svg']) writeFileSync(join(root, file), '')
  // It has none of the application's pages.
  const options = { root, configFile: resolve('vite.config.ts'), logLevel: 'silent' } as const
  await expect(build(options)).rejects.toThrow('no longer part of the application')
  // The icon shows that the build had begun to write before it failed.
  expect(readdirSync(join(root, 'site'))).toContain('icon.svg')
  // Needs no `expect`: a refusal of the half-filled folder would reject and fail the test.
  await resolveConfig(options, 'build')
})
