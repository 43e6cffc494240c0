import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { Popover, PopoverAnchor, PopoverContent } from '@/components/ui/Popover'

interface FloatingButtonProps extends Omit<ComponentProps<'button'>, 'content' | 'ref'> {
  'aria-label': string
}

/** What was chosen has opened a dialog, or a click has led the keyboard into another field: there it stays. */
const hasMovedOn = () => document.activeElement !== document.body

/**
 * A button with a menu. The menu exists only while it is open: a workout shows hundreds of these buttons, and each
 * menu waiting behind one would slow down every key typed.
 */
export function MenuButton({
  menu,
  align,
  children,
  ...props
}: FloatingButtonProps & { menu: () => ReactNode; align?: 'start' | 'end' }) {
  const [isOpen, setIsOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  return (
    <button
      ref={button}
      type="button"
      aria-haspopup="menu"
      aria-expanded={isOpen}
      onClick={() => setIsOpen((open) => !open)}
      {...props}
    >
      {children}
      {isOpen && (
        <DropdownMenu open modal={false} onOpenChange={setIsOpen}>
          <DropdownMenuTrigger asChild>
            <span aria-hidden className="pointer-events-none absolute inset-0" />
          </DropdownMenuTrigger>
          <DropdownMenuContent
            align={align}
            // Events of the menu are not those of its button.
            onClick={(event) => event.stopPropagation()}
            onKeyDown={(event) => event.stopPropagation()}
            onPointerDownOutside={(event) => {
              if (button.current?.contains(event.target as Node)) event.preventDefault()
            }}
            onCloseAutoFocus={(event) => {
              event.preventDefault()
              if (hasMovedOn()) return
              // After the choice of a unit or a metric comes its value.
              const field = button.current?.closest('[data-field]')?.querySelector('input')
              ;(field ?? button.current)?.focus()
            }}
          >
            {menu()}
          </DropdownMenuContent>
        </DropdownMenu>
      )}
    </button>
  )
}

/** The same with a popover. */
export function PopoverButton({
  content,
  contentProps,
  children,
  ...props
}: FloatingButtonProps & { content: () => ReactNode; contentProps?: ComponentProps<typeof PopoverContent> }) {
  const [isOpen, setIsOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setIsOpen((open) => !open)}
        {...props}
      >
        {children}
      </button>
      {isOpen && (
        <Popover open onOpenChange={setIsOpen}>
          <PopoverAnchor virtualRef={button as { current: HTMLButtonElement }} />
          <PopoverContent
            align="end"
            aria-label={props['aria-label']}
            onPointerDownOutside={(event) => {
              if (button.current?.contains(event.target as Node)) event.preventDefault()
            }}
            onCloseAutoFocus={(event) => {
              event.preventDefault()
              if (!hasMovedOn()) button.current?.focus()
            }}
            {...contentProps}
          >
            {content()}
          </PopoverContent>
        </Popover>
      )}
    </>
  )
}
