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

/** The same for texts that come again and again, such as days. Once there are too many, it begins anew. */
export function memoizeTexts<Result>(work: (text: string) => Result, most = 10_000): (text: string) => Result {
  const known = new Map<string, { result: Result }>()
  return (text) => {
    let entry = known.get(text)
    if (!entry) {
      entry = { result: work(text) }
      if (known.size >= most) known.clear()
      known.set(text, entry)
    }
    return entry.result
  }
}
