import { existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { codeSplitting } from './scripts/chunks.ts'
import { dataInSite } from './server/settings.ts'

const serverUrl = `http://127.0.0.1:${process.env.API_PORT || 4100}`

let site = ''

/** Vite empties the folder before a build, so one that was named by mistake would be lost, sources and data too. */
const ownFolder: Plugin = {
  name: 'own-folder',
  apply: 'build',
  configResolved({ root, build }) {
    site = resolve(root, build.outDir)
    const misplaced = dataInSite({ ...process.env, BUILD_DIR: site })
    if (misplaced) throw new Error(misplaced)
    const found = existsSync(site) ? readdirSync(site) : []
    if (found.length === 0 || found.includes('.settings') || found.includes('assets')) return
    throw new Error(`A build can’t go into "${site}", which holds other files. Set BUILD_DIR to a new or empty folder.`)
  },
  // By now the folder is emptied. A build that is stopped half-way leaves it to the next one.
  renderStart() {
    mkdirSync(site, { recursive: true })
    writeFileSync(`${site}/.settings`, '')
  },
}

/** These load far longer than they run, and change nothing in what they load: one process runs many files. */
const ROOMS = 'server/rooms/**/*.test.ts'
const RULES = 'src/lib/**/*.test.{ts,tsx}'

export default defineConfig({
  plugins: [ownFolder, react(), tailwindcss()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  server: { host: '127.0.0.1', proxy: { '/api': serverUrl } },
  build: {
    target: 'es2023',
    outDir: process.env.BUILD_DIR || 'dist',
    chunkSizeWarningLimit: 1500,
    rolldownOptions: { output: { codeSplitting } },
  },
  test: {
    environment: 'node',
    globalSetup: ['server/testing/folder.ts'],
    projects: [
      {
        extends: true,
        test: { name: 'rooms', include: [ROOMS], setupFiles: ['server/testing/setup.ts'], isolate: false },
      },
      {
        extends: true,
        test: { name: 'rules', include: [RULES], setupFiles: ['src/testing/setup.ts'], isolate: false },
      },
      {
        extends: true,
        test: {
          name: 'others',
          include: ['src/**/*.test.{ts,tsx}', 'server/**/*.test.ts'],
          exclude: [ROOMS, RULES],
          setupFiles: ['src/testing/setup.ts'],
        },
      },
    ],
    testTimeout: 60_000,
    expect: { poll: { timeout: 10_000 } },
  },
})
