/** Works something out once for each record it is worked out from, however many views ask. */
export function memoize<Source extends object, Result>(work: (source: Source) => Result): (source: Source) => Result {
  const known = new WeakMap<Source, { result: Result }>()
  return (source) => {
    let entry = known.get(source)
    if (!entry) {
      entry = { result: work(source) }
      known.set(source, entry)
    }
    return entry.result
  }
}
