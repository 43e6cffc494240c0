/*
 * Shows a picker as a popover on the desk and as a full-screen dialog on a phone, while the owner
 * holds whether it is open. On a phone the tap on the trigger calls `keepKeyboardOpen` before the
 * dialog is there. The dialog then focuses its first text field as it opens, and
 * `releaseKeyboardInput` ends the handover. `PickerPopoverBody` goes inside the children and asks
 * the same phone check, so its layout fits the frame around it.
 */
import { X } from 'lucide-react'
import * as Primitive from 'radix-ui/dialog'
import { type ComponentProps, cloneElement, type MouseEvent, type ReactElement, type ReactNode, useEffect } from 'react'
import { usePhoneLayout } from '@/hooks/layout'
import { useVisualViewportBox } from '@/hooks/screen/useVisualViewportBox'
import { cn } from '@/lib/base/classes'
import { BackCloses } from './BackCloses'
import { Popover, PopoverContent, PopoverTrigger } from './Popover'
import { keepKeyboardOpen, releaseKeyboardInput } from './phone/phoneKeyboard'

export interface PickerPopoverProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** One element that opens the picker. */
  trigger: ReactElement<{ onClick?: (event: MouseEvent) => void }>
  /** Heads the picker on phones. */
  title: string
  /** Settings of the desk popover, such as alignment and width. */
  contentProps?: ComponentProps<typeof PopoverContent>
  /**
   * Goes to the box around the children on phones; the desk popover takes no notice of it.
   */
  phoneBodyClassName?: string
  /** The picker, as a rule a command list with a search. */
  children: ReactNode
}

/** A searchable picker: a popover on the desk, the whole screen on a phone. */
export function PickerPopover(props: PickerPopoverProps) {
  const isPhone = usePhoneLayout()
  const { open, onOpenChange, trigger, contentProps, children } = props

  // Runs on mount while closed and after each close, in both layouts. A phone picker that closes
  // before `handleOpenFocus` has run is still released this way. As a hook it must stay above the
  // early return for phones.
  useEffect(() => {
    if (!open) releaseKeyboardInput()
  }, [open])

  // The two layouts are different component trees. If the layout changes while the picker is open,
  // React mounts the children anew, and what they held in state, such as a search text, is lost.
  if (isPhone) return <PhonePicker {...props} />
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger asChild>{trigger}</PopoverTrigger>
      <PopoverContent align="start" {...contentProps} className={cn('overflow-hidden p-0', contentProps?.className)}>
        {children}
      </PopoverContent>
    </Popover>
  )
}

/**
 * Leaves out the inputs nobody types into. The first match in the document wins, so a search field
 * above the list gets the focus.
 */
const TEXT_FIELD = 'input:not([type="checkbox"], [type="radio"], [type="hidden"]), textarea'

/** A command list fills the screen, with rows for fingers. */
const PHONE_COMMAND_CLASS =
  '[&_[cmdk-root]]:rounded-none [&_[cmdk-list]]:max-h-none [&_[cmdk-list]]:flex-1 [&_[cmdk-list]]:overscroll-contain [&_[cmdk-group]]:max-h-none [&_[cmdk-item]]:min-h-11 [&_[cmdk-input-wrapper]]:h-12'

function PhonePicker({
  open,
  onOpenChange,
  trigger,
  title,
  contentProps,
  phoneBodyClassName,
  children,
}: PickerPopoverProps) {
  // Until there is a box, the panel starts at the top and is 100dvh high.
  const box = useVisualViewportBox(open)

  // The clone runs the trigger's own click handler first and then adds to it. `keepKeyboardOpen`
  // has to be called within the tap itself, because phone browsers may refuse to bring up the
  // keyboard for a focus that comes later. A tap while the picker is open doesn't call it.
  const openingTrigger = cloneElement(trigger, {
    onClick: (event: MouseEvent) => {
      trigger.props.onClick?.(event)
      if (!open) keepKeyboardOpen()
    },
  })

  // Preventing the default stops Radix from choosing the focus itself, which could land on the
  // close button. The field is focused before the release, so that the focus passes straight to it
  // and the keyboard has no reason to go. Without a text field the panel takes the focus, which
  // keeps it inside the dialog.
  function handleOpenFocus(event: Event) {
    event.preventDefault()
    const panel = event.currentTarget as HTMLElement
    const field = panel.querySelector<HTMLElement>(TEXT_FIELD) ?? panel
    field.focus({ preventScroll: true })
    releaseKeyboardInput()
  }

  // Of `contentProps` only the click and key handlers count here; alignment and classes are for
  // the desk. The focus is not sent back to the trigger on closing, as the default of
  // `onCloseAutoFocus` is prevented.
  return (
    <Primitive.Root open={open} onOpenChange={onOpenChange}>
      <Primitive.Trigger asChild>{openingTrigger}</Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Overlay className="fixed inset-0 z-50 bg-black/40" />
        <Primitive.Content
          data-phone-picker=""
          aria-describedby={undefined}
          onOpenAutoFocus={handleOpenFocus}
          onCloseAutoFocus={(event) => event.preventDefault()}
          onClick={contentProps?.onClick}
          onKeyDown={contentProps?.onKeyDown}
          className="fixed inset-x-0 z-50 flex flex-col bg-card pt-(--safe-top) pr-(--safe-right) pl-(--safe-left) text-card-foreground outline-none"
          style={{ top: box?.top ?? 0, height: box?.height ?? '100dvh' }}
        >
          <BackCloses />
          <div className="flex h-12 shrink-0 items-center border-border border-b pr-4">
            <Primitive.Close aria-label="Close" className="flex size-11 shrink-0 items-center justify-center">
              <X className="size-5" />
            </Primitive.Close>
            <Primitive.Title className="truncate font-semibold text-base">{title}</Primitive.Title>
          </div>
          <div className={cn('flex min-h-0 flex-1 flex-col overflow-hidden', PHONE_COMMAND_CLASS, phoneBodyClassName)}>
            {children}
          </div>
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}

/** The scrolling part of a picker: as high as its classes say on the desk, the rest of the screen on a phone. */
export function PickerPopoverBody({
  className,
  phoneClassName,
  ...props
}: ComponentProps<'div'> & { phoneClassName?: string }) {
  // `min-h-0` lets the body become smaller than its content in the phone's flex column. Without it
  // a long list would run past the screen instead of scrolling.
  const isPhone = usePhoneLayout()
  return (
    <div
      className={cn(
        className,
        isPhone && 'max-h-none min-h-0 flex-1 overflow-y-auto overscroll-contain',
        isPhone && phoneClassName,
      )}
      {...props}
    />
  )
}
