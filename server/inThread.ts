import { Worker } from 'node:worker_threads'
import { Refusal } from './errors'

interface Limits {
  seconds: number
  /** A small file can unpack to gigabytes. */
  megabytes: number
  /** Of all texts in the result together: a text that thousands of cells share is written out for each on its way here. */
  letters: number
}

/**
 * Runs the default export of another file in a thread of its own, so that no upload holds up the server or ends it. Input
 * and result are plain data. What takes too long or too much is refused, and so is what the task throws, in its words.
 */
export async function inThread<Input, Result>(
  task: URL,
  input: Input,
  { seconds, megabytes, letters }: Limits,
): Promise<Result> {
  const worker = new Worker(new URL('./thread.mjs', import.meta.url), {
    workerData: { task: task.href, input, letters },
    resourceLimits: { maxOldGenerationSizeMb: megabytes },
    execArgv: [],
  })
  let timer: NodeJS.Timeout | undefined
  try {
    return await new Promise<Result>((resolve, reject) => {
      const refuse = (message: string) => reject(new Refusal(422, message))
      timer = setTimeout(() => refuse('This file takes too long to read.'), seconds * 1000)
      worker.once('message', (answer: { result: Result } | { problem: string }) =>
        'problem' in answer ? refuse(answer.problem || 'This file can’t be read.') : resolve(answer.result),
      )
      worker.once('error', () => refuse('This file is too large to read, or damaged.'))
    })
  } finally {
    clearTimeout(timer)
    await worker.terminate()
  }
}
