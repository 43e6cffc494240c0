import { type FocusEvent, useEffect } from 'react'
import { flushSync } from 'react-dom'
import { useLatest } from '../useLatest'

interface PendingField {
  text: string
  /** Makes the text a value, and empties the field. */
  take: () => void
}

const fields = new Set<{ readonly current: PendingField }>()
const underWay = new Set<Promise<unknown>>()

const hasText = (field: { readonly current: PendingField }) => field.current.text.trim() !== ''

/** Makes saves wait for a value that is on its way, such as a new tag. It resolves once the value is rendered. */
export function holdSaves(value: Promise<unknown>) {
  const release = () => underWay.delete(value)
  underWay.add(value)
  value.then(release, release)
}

export const hasPendingText = () => underWay.size > 0 || [...fields].some(hasText)

/** Call before saving: resolves once the owners of all pending text have rendered it. Rejects when one failed. */
export async function takePendingText() {
  await Promise.all(underWay)
  for (const field of fields) if (hasText(field)) flushSync(field.current.take)
  await Promise.all(underWay)
}

/** The same for an editor that saves the rest where one has failed. Returns false then: its page must not be left yet. */
export const settlePendingText = () =>
  takePendingText().then(
    () => true,
    () => false,
  )

/**
 * For a field whose text becomes a value on Enter, such as a tag: the text is also taken when the field is left or
 * its form is saved. Returns the field's `onBlur`.
 */
export function usePendingText(field: PendingField) {
  const latest = useLatest(field)
  useEffect(() => {
    fields.add(latest)
    return () => void fields.delete(latest)
  }, [latest])

  return ({ target, relatedTarget }: FocusEvent) => {
    // Neither another window nor the question about discarding means that the person is done.
    const isLeft = document.activeElement !== target && !relatedTarget?.closest('[role="alertdialog"]')
    if (!isLeft || !hasText(latest)) return
    holdSaves(afterClick().then(() => hasText(latest) && flushSync(latest.current.take)))
  }
}

let isPressed = false
if (typeof window !== 'undefined') {
  for (const type of ['pointerdown', 'pointerup', 'pointercancel']) {
    window.addEventListener(type, () => (isPressed = type === 'pointerdown'), true)
  }
}

/** A new chip moves what is below it: between press and release, the click would miss its button. */
function afterClick() {
  return new Promise<void>((resolve) => {
    const check = () => (isPressed ? setTimeout(check, 30) : resolve())
    setTimeout(check)
  })
}
