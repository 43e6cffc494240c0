import { type ComponentProps, type RefObject, useEffect, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import { cn } from '@/lib/base/classes'
import { FIELD_CLASS } from './Input'

interface TextareaProps extends ComponentProps<'textarea'> {
  /** As high as its text. With `rows={1}` it begins as an `Input`: for a text that may have lines, which that would join. */
  grows?: boolean
}

export function Textarea({ grows = false, className, ref, ...props }: TextareaProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  useImperativeHandle(ref, () => field.current!, [])
  useGrowth(field, grows && NEEDS_HELP_TO_GROW)
  return (
    <textarea
      ref={field}
      className={cn(
        FIELD_CLASS,
        'flex min-h-20 w-full px-3 py-2 text-sm phone:text-base',
        grows && 'field-sizing-content',
        grows && props.rows === 1 && 'min-h-9 resize-none py-1.75 touch:min-h-11 touch:py-2.5',
        className,
      )}
      {...props}
    />
  )
}

/** Before Safari 26.2 the class above does nothing. */
const NEEDS_HELP_TO_GROW = globalThis.CSS?.supports?.('field-sizing', 'content') === false

/** Keeps a field as high as its text, also when its width changes. */
function useGrowth(ref: RefObject<HTMLTextAreaElement | null>, isWanted: boolean) {
  useLayoutEffect(() => {
    if (isWanted) fitToText(ref.current!)
  })
  useEffect(() => {
    if (!isWanted) return
    const widths = new ResizeObserver(([entry]) => fitToText(entry!.target as HTMLTextAreaElement))
    widths.observe(ref.current!)
    return () => widths.disconnect()
  }, [ref, isWanted])
}

function fitToText(field: HTMLTextAreaElement) {
  // Without a height of its own the field tells how high its text is.
  field.style.height = 'auto'
  field.style.height = `${field.scrollHeight + field.offsetHeight - field.clientHeight}px`
}
