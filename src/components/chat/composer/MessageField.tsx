import {
  type KeyboardEvent,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
} from 'react'

interface MessageFieldProps {
  value: string
  onChange: (text: string) => void
  onSend: () => void
  placeholder: string
  autoFocus?: boolean
  ref?: Ref<{ focus: () => void }>
}

/** Grows with its text. "/" anywhere on the page leads here, Enter sends, Escape leaves. */
export function MessageField({ value, onChange, onSend, placeholder, autoFocus, ref }: MessageFieldProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  useImperativeHandle(ref, () => ({ focus: () => field.current?.focus() }))

  useLayoutEffect(() => {
    const { style, scrollHeight } = shrunk(field.current!)
    style.height = value ? `${scrollHeight + 2}px` : ''
  }, [value])

  const focusFromPage = useEffectEvent((event: globalThis.KeyboardEvent) => {
    if (event.key !== '/' || event.ctrlKey || event.metaKey || event.defaultPrevented) return
    if (!field.current || !isReachable(field.current)) return
    event.preventDefault()
    field.current.focus()
  })
  useEffect(() => {
    const listener = (event: globalThis.KeyboardEvent) => focusFromPage(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [])

  function handleKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    // While letters are being composed (accents, Asian scripts), Enter belongs to them.
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Escape') field.current?.blur()
    if (event.key !== 'Enter' || event.shiftKey) return
    event.preventDefault()
    onSend()
  }

  return (
    <textarea
      ref={field}
      rows={1}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      onKeyDown={handleKeyDown}
      placeholder={placeholder}
      aria-label="Message"
      autoFocus={autoFocus}
      className="max-h-36 min-h-9 w-full min-w-0 flex-1 resize-none overflow-y-auto bg-transparent px-3 py-2 text-sm leading-5 outline-none placeholder:truncate placeholder:text-muted-foreground touch:min-h-11 touch:py-3 phone:text-base"
    />
  )
}

/** Without a height of its own the field tells how high its text is. */
function shrunk(field: HTMLTextAreaElement) {
  field.style.height = ''
  return field
}

const TYPED_INTO = 'input, textarea, select, [contenteditable]:not([contenteditable="false"])'

/** Whether a key pressed on the page may lead to the field: nobody types elsewhere, and nothing stands above it. */
function isReachable(field: HTMLElement) {
  if (document.activeElement?.closest(TYPED_INTO) || field.closest('[hidden]')) return false
  const dialogs = [...document.querySelectorAll('[role="dialog"][data-state="open"], [role="alertdialog"]')]
  return dialogs.every((dialog) => dialog.contains(field))
}
