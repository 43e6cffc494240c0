/*
 * Runs bench/main.ts through tsx, after installing the packages that provide it.
 */
import { bin, installPackages, run } from './prepare.mjs'

installPackages()
run(bin('tsx'), ['bench/main.ts', ...process.argv.slice(2)])
