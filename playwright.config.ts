import { existsSync } from 'node:fs'
import { defineConfig, devices } from '@playwright/test'

const executablePath = chromiumPath()

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  workers: process.env.JOURNEY_WORKERS ? Number(process.env.JOURNEY_WORKERS) : 4,
  timeout: 120_000,
  expect: { timeout: 10_000 },
  forbidOnly: Boolean(process.env.CI),
  globalSetup: './tests/support/prepare.ts',
  reporter: [['list'], ['json', { outputFile: 'test-results/journeys.json' }]],
  // Without a film of the screen, which is drawn for every journey and looked at for hardly any.
  use: {
    trace: { mode: 'retain-on-failure', screenshots: false },
    screenshot: 'only-on-failure',
    locale: 'en-GB',
    launchOptions: { executablePath },
  },
  projects: [
    { name: 'desk', use: { viewport: { width: 1440, height: 900 } }, testIgnore: '**/*.phone.spec.ts' },
    {
      name: 'phone',
      use: { ...devices['Pixel 7'], viewport: { width: 390, height: 844 } },
      testMatch: '**/*.phone.spec.ts',
    },
  ],
})

/** The Chromium named in CHROMIUM_PATH, else the one on PATH. */
function chromiumPath() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  for (const folder of (process.env.PATH ?? '').split(':')) {
    for (const name of ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']) {
      if (existsSync(`${folder}/${name}`)) return `${folder}/${name}`
    }
  }
  return undefined
}
