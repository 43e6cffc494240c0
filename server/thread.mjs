/*
 * Runs the default export of the module `task` on `input` in a worker thread and posts back one
 * message, holding either its `result` or a `problem`.
 */
import { parentPort, workerData } from 'node:worker_threads'
import { register } from 'tsx/esm/api'

const { task, input, letters } = workerData
// Threads don't take over the loader of TypeScript files.
if (task.endsWith('.ts')) register()

function lettersIn(value) {
  if (typeof value === 'string') return value.length
  if (!value || typeof value !== 'object') return 0
  let sum = 0
  for (const key in value) {
    sum += lettersIn(value[key])
    // Ends the count once the limit is passed, so that a huge result isn't walked to its end.
    if (sum > letters) break
  }
  return sum
}

try {
  const { default: run } = await import(task)
  const result = await run(input)
  parentPort.postMessage(lettersIn(result) > letters ? { problem: 'This file holds too much text.' } : { result })
} catch (error) {
  parentPort.postMessage({ problem: error instanceof Error ? error.message : '' })
}
