/*
 * Runs the benchmark parts named on the command line, or the whole set when none is named, and
 * prints their figures in one table. The names are checked first, then the site is built, and then
 * the parts run one after another, so they don't compete for the machine. A part that throws is
 * reported and the next one still runs, but the process ends with a failing exit code.
 */
import { spawnSync } from 'node:child_process'
import { startServer } from '../tests/support/server'
import { openBrowser } from './browser'
import { measureBuild } from './build'
import { measureBusiness } from './business'
import { measureClient } from './client'
import { measureClientTraining } from './clientTraining'
import { measureDailyData } from './dailyData'
import { measureFoods } from './foods'
import { measureGoals } from './goals'
import { measureGroups } from './groups'
import { measureHands } from './hands'
import { measureImports } from './imports'
import { measureMeals } from './meals'
import { measureMetrics } from './metrics'
import { measureNutritionCenter } from './nutritionCenter'
import { measureNutritionPlans } from './nutritionPlans'
import { measureOperator } from './operator'
import { measurePhotos } from './photos'
import { demonstration } from './practice'
import { measurePrograms } from './programs'
import { measureProgress } from './progress'
import { measureServer } from './server'
import { measureSettings } from './settings'
import { measureSize } from './size'
import { measureStrategies } from './strategies'
import { type Figure, printTable } from './table'
import { measureTraining } from './training'

/** What can be measured alone, as in `npm run bench -- size server`. */
const PARTS = {
  // This part needs a server as well as a browser, so the server is started first and stopped once
  // the browser is closed.
  size: async () => {
    const server = await startServer(await demonstration())
    const figures = await withBrowser((browser) => measureSize(browser, server))
    await server.stop()
    return figures
  },
  hands: () => withBrowser(measureHands),
  training: () => withBrowser(measureTraining),
  client: () => withBrowser(measureClient),
  clientTraining: () => withBrowser(measureClientTraining),
  dailyData: () => withBrowser(measureDailyData),
  metrics: () => withBrowser(measureMetrics),
  progress: measureProgress,
  photos: () => withBrowser(measurePhotos),
  foods: () => withBrowser(measureFoods),
  nutritionCenter: () => withBrowser(measureNutritionCenter),
  nutritionPlans: () => withBrowser(measureNutritionPlans),
  strategies: measureStrategies,
  meals: () => withBrowser(measureMeals),
  programs: () => withBrowser(measurePrograms),
  goals: () => withBrowser(measureGoals),
  groups: () => withBrowser(measureGroups),
  imports: () => withBrowser(measureImports),
  business: () => withBrowser(measureBusiness),
  operator: () => withBrowser(measureOperator),
  settings: () => withBrowser(measureSettings),
  server: measureServer,
  // Being async, this returns a promise even if measureBuild answers directly, as the type below
  // demands.
  build: async () => measureBuild(),
} satisfies Record<string, () => Promise<Figure[]>>

/**
 * Opens a browser for one part and closes it after the figures are in, so parts wrapped by this
 * share no browser.
 */
async function withBrowser(measure: (browser: Awaited<ReturnType<typeof openBrowser>>) => Promise<Figure[]>) {
  const browser = await openBrowser()
  const figures = await measure(browser)
  await browser.close()
  return figures
}

const asked = process.argv.slice(2)
/**
 * Checked before the build, so that a misspelt name is answered at once.
 */
const unknown = asked.filter((name) => !(name in PARTS))
if (unknown.length > 0) {
  console.error(`There is no part "${unknown[0]}". Parts: ${Object.keys(PARTS).join(', ')}`)
  process.exit(1)
}

// Always the present code, and never in the way of a server that runs from "dist".
process.env.BUILD_DIR = 'data/bench/site'
/**
 * The child process inherits process.env, so BUILD_DIR has to be set before this call.
 */
const { status } = spawnSync('node_modules/.bin/vite', ['build', '--logLevel', 'warn'], { stdio: 'inherit' })
// The status is null when the build could not be started or was killed by a signal, and that stops
// the run too.
if (status !== 0) process.exit(1)

const figures: Figure[] = []
// The order is that of PARTS, not of the command line: "server size" still measures size first,
// and a name given twice is measured once.
for (const [name, measure] of Object.entries(PARTS)) {
  if (asked.length > 0 && !asked.includes(name)) continue
  console.log(`Measuring ${name}…`)
  try {
    // Figures are added after the whole part has finished, so a part that fails leaves none
    // behind.
    figures.push(...(await measure()))
  } catch (error) {
    // Half an hour of other figures must not be lost with it.
    console.error(`"${name}" could not be measured:`, error)
    // Setting the code instead of calling exit lets the loop go on and the table be printed.
    process.exitCode = 1
  }
}
printTable(figures)
