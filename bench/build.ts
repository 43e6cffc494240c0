/*
 * Runs the type checker, the linter and the production build as child processes and adds their
 * times into one row of the results.
 */
import { spawnSync } from 'node:child_process'
import type { Figure } from './table'

const AT_MOST = 10

/** Type check, lint and production build, one after the other; none of them keeps anything from the time before. */
export function measureBuild(): Figure[] {
  const steps: [string, string[]][] = [
    ['tsc', ['--noEmit']],
    ['biome', ['check', '--diagnostic-level=error']],
    ['vite', ['build', '--logLevel', 'error']],
  ]
  const seconds = steps.map(([tool, options]) => {
    const start = performance.now()
    // Blocks until the tool has ended, so the steps never compete for the processor. The time
    // includes the tool's own start.
    const { status, stdout } = spawnSync(`node_modules/.bin/${tool}`, options, { encoding: 'utf8' })
    // A failing tool only gives a warning; its time still counts.
    if (status !== 0) console.warn(`${tool} reports faults:\n${stdout.slice(0, 500)}`)
    return (performance.now() - start) / 1000
  })
  // The unrounded sum decides: 10.04 s is shown as 10.0 s and still misses the target.
  const total = seconds.reduce((sum, one) => sum + one)
  return [
    {
      what: 'Type check, lint and build together',
      figure: `${total.toFixed(1)} s (${seconds.map((one) => one.toFixed(1)).join(' + ')})`,
      target: `${AT_MOST} s`,
      missed: total > AT_MOST,
    },
  ]
}
