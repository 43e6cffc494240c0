import { existsSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { defineConfig, devices } from '@playwright/test'

const executablePath = chromiumPath()

// Each run has its own folder, so that several can go on at once. Its workers load this file again and inherit the name.
process.env.RESULTS_DIR ??= `test-results/${process.pid}`

const DESK = { viewport: { width: 1440, height: 900 } }
const LONG = ['**/everyPage.spec.ts', '**/coachsYear.spec.ts', '**/core/browsers.spec.ts']

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  // A journey waits for a part of its time. CI shares its machine.
  workers: Number(process.env.JOURNEY_WORKERS) || Math.ceil((process.env.CI ? 0.75 : 0.85) * availableParallelism()),
  timeout: 120_000,
  expect: { timeout: 10_000 },
  forbidOnly: Boolean(process.env.CI),
  // What passes only the second time is listed as flaky.
  retries: process.env.CI ? 1 : 0,
  globalSetup: './tests/support/prepare.ts',
  outputDir: `${process.env.RESULTS_DIR}/journeys`,
  reporter: [['list'], ['json', { outputFile: `${process.env.RESULTS_DIR}/journeys.json` }]],
  use: {
    // Recording takes a tenth of the time of every journey, and most of them pass.
    trace: 'on-first-retry',
    // What can't be pressed fails by name, and long before the whole journey runs out of time.
    actionTimeout: 60_000,
    screenshot: 'only-on-failure',
    locale: 'en-GB',
    launchOptions: { executablePath },
  },
  projects: [
    // Those that take minutes begin first: at the end one of them would keep a single worker busy.
    { name: 'long', use: DESK, testMatch: LONG },
    { name: 'desk', use: DESK, testIgnore: ['**/*.phone.spec.ts', ...LONG] },
    {
      name: 'phone',
      use: { ...devices['Pixel 7'], viewport: { width: 390, height: 844 } },
      testMatch: '**/*.phone.spec.ts',
    },
  ],
})

/** The Chromium named in CHROMIUM_PATH, else one on PATH: best the one without windows, see scripts/test.mjs. */
function chromiumPath() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const folders = (process.env.PATH ?? '').split(':')
  return names.flatMap((name) => folders.map((folder) => `${folder}/${name}`)).find((path) => existsSync(path))
}
