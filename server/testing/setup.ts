import { afterAll } from 'vitest'

/*
 * Runs before every test file of the server's rooms. Loading the server takes longer than most of their tests, so one
 * process runs many files without loading it anew: what one sets in the environment must not reach the next.
 */
const environment = { ...process.env }
afterAll(() => {
  for (const name of Object.keys(process.env)) if (!(name in environment)) delete process.env[name]
  Object.assign(process.env, environment)
})
