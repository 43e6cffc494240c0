interface SaveQueueOptions<T> {
  /** Stores a whole state; rejects when that failed. */
  save: (state: T) => Promise<unknown>
  onFailed: (error: unknown) => void
  /** Nothing waits any more and a save had failed: what the server holds may differ from what is shown. */
  onSettledAfterFailure: () => void
}

/**
 * Stores states one after another in the order they were made, so that the last one made is the last one stored.
 * A failed save doesn't hold up the next.
 */
export function saveQueue<T>({ save, onFailed, onSettledAfterFailure }: SaveQueueOptions<T>) {
  let last: Promise<void> = Promise.resolve()
  let waiting = 0
  let hasFailed = false

  const send = async (state: T) => {
    try {
      await save(state)
    } catch (error) {
      hasFailed = true
      onFailed(error)
    }
    waiting -= 1
    if (waiting > 0 || !hasFailed) return
    hasFailed = false
    onSettledAfterFailure()
  }

  return (state: T): Promise<void> => {
    waiting += 1
    last = last.then(() => send(state))
    return last
  }
}
