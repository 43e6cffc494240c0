import { createContext, use, useLayoutEffect, useState } from 'react'
import type { Storable } from '@/lib/core/browserStorage'
import { useLatest } from '../useLatest'

type Parts = Record<string, unknown>

/** What somebody types into a dialog, for `FormDialog` to keep over a lost page. It is plain JSON. */
export interface KeptForm {
  /** Another dialog, or the same one for another record, must not get these words. */
  subject: string
  read: () => Parts
  restore: (parts: Parts) => void
}

interface Part<Value> {
  read: () => Value
  restore: (value: Value) => void
}

/** Only objects are looked into: of a long text `Object.values` would make a list of its letters. */
const isOrHoldsFile = (value: unknown) =>
  typeof value === 'object' && [value, ...Object.values(value ?? {})].some((one) => one instanceof Blob)

/** A file doesn't outlast the page that holds it: where one was, with what is said of it, there is nothing. */
const withoutFiles = (parts: Parts): Parts =>
  JSON.parse(JSON.stringify(parts, (name, value) => (name !== '' && isOrHoldsFile(value) ? null : value)))

/** The values of one opening of a dialog, part by part as its components declare them. */
export class OpenForm implements KeptForm {
  #parts = new Map<string, Part<unknown>>()
  /** What came back for parts that are not on screen yet. */
  #waiting: Parts = {}

  readonly subject: string

  constructor(subject: string) {
    this.subject = subject
  }

  read = () =>
    withoutFiles({
      ...this.#waiting,
      ...Object.fromEntries([...this.#parts].map(([name, part]) => [name, part.read()])),
    })

  restore = (parts: Parts) => {
    this.#waiting = { ...parts }
    for (const [name, part] of this.#parts) this.#giveBack(name, part)
  }

  declare(name: string, part: Part<unknown>) {
    this.#parts.set(name, part)
    this.#giveBack(name, part)
    return () => {
      if (this.#parts.get(name) === part) this.#parts.delete(name)
    }
  }

  #giveBack(name: string, part: Part<unknown>) {
    if (!(name in this.#waiting)) return
    part.restore(this.#waiting[name])
    delete this.#waiting[name]
  }
}

/** Given by `resetOnClose`. */
export const OpenFormContext = createContext<OpenForm | null>(null)

/**
 * `useState` for what somebody types into a dialog: `useFormValues` is made of it. The name is the value's own within
 * the dialog, and the value plain JSON.
 */
export function useTypedState<Value extends Storable<Value>>(name: string, start: Value | (() => Value)) {
  const [value, setValue] = useState(start)
  const form = use(OpenFormContext)
  const latest = useLatest(value)
  useLayoutEffect(
    () => form?.declare(name, { read: () => latest.current, restore: (typed) => setValue(typed as Value) }),
    [form, name, latest],
  )
  return [value, setValue] as const
}
