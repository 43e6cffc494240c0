import { type ChangeEvent, type KeyboardEvent, type MouseEvent, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { usePendingText } from '@/hooks/editing/pendingText'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { isChanging } from '@/lib/core/cache'
import { SHEET_INPUT_CLASS } from './phone/SheetCard'
import { selectText } from './selectText'
import { Textarea } from './Textarea'

export interface InlineRenameInputProps {
  value: string
  /** What was typed before, when a first try failed. */
  draft?: string
  /** `seen` is what stood there when the field opened: a request names it, so that nobody's name is replaced unseen. */
  onCommit: (name: string, seen: string) => void
  onCancel: () => void
  className?: string
  placeholder?: string
  /** Names the field for screen readers; the placeholder when left out. */
  label?: string
  /** The text may also be emptied. */
  optional?: boolean
  /** For a name that has no way to cancel. */
  escapeTakes?: boolean
  maxLength?: number
  /** The text may have lines: Shift and Enter begin the next one. */
  hasLines?: boolean
  testId?: string
}

/** A name being changed in place: Enter or leaving the field takes it, Escape as a rule doesn't. */
export function InlineRenameInput({
  value,
  draft = value,
  onCommit,
  onCancel,
  className,
  placeholder,
  label = placeholder ?? 'Name',
  optional = false,
  escapeTakes = false,
  maxLength = 255,
  hasLines = false,
  testId,
}: InlineRenameInputProps) {
  const [name, setName] = useState(draft)
  const [seen] = useState(value)
  // Enter and Escape take the field away, which makes it lose the focus: only the first of the two counts.
  const isDone = useRef(false)
  const isTyped = useRef(false)

  // A phone may drop a hidden page without the field ever being left. Heard before the editor writes its unsaved work.
  const leave = useLatest(() => document.hidden && flushSync(() => finish(true)))
  useEffect(() => {
    const onHide = () => leave.current()
    window.addEventListener('visibilitychange', onHide, true)
    return () => window.removeEventListener('visibilitychange', onHide, true)
  }, [leave])

  // On some phones a tap on "Save" leaves the focus in the field.
  usePendingText({ text: name === value ? '' : name, take: () => finish(true) })

  function finish(takesName: boolean) {
    if (isDone.current) return
    isDone.current = true
    const newName = name.trim()
    // Left as it was found, it sets back nothing that somebody else has changed meanwhile.
    const isLeft = !isTyped.current && newName === seen
    const isNew = (newName !== value && !isLeft) || (isTyped.current && isChanging())
    if (takesName && (newName !== '' || optional) && isNew) onCommit(newName, seen)
    else onCancel()
  }

  function handleKeyDown(event: KeyboardEvent) {
    event.stopPropagation()
    if (event.key === 'Enter' && !(hasLines && event.shiftKey)) {
      event.preventDefault()
      finish(true)
    } else if (event.key === 'Escape') {
      finish(escapeTakes)
    }
  }

  const field = {
    autoFocus: true,
    value: name,
    placeholder,
    'aria-label': label,
    'data-testid': testId,
    'data-takes-escape': true,
    maxLength,
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => {
      isTyped.current = true
      setName(event.target.value)
    },
    onFocus: selectText,
    onClick: (event: MouseEvent) => event.stopPropagation(),
    onKeyDown: handleKeyDown,
    onBlur: () => finish(true),
  }
  return hasLines ? (
    <Textarea {...field} grows rows={1} className={className} />
  ) : (
    <input {...field} className={cn(SHEET_INPUT_CLASS, className)} />
  )
}
