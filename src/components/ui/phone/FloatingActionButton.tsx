import { Plus } from 'lucide-react'
import { createContext, type ReactNode, use } from 'react'
import { createPortal } from 'react-dom'

/** Above the band that stands above the phone's tab bar. */
export const LIST_FAB_BOTTOM_OFFSET = 'calc(4rem + var(--safe-bottom) + 0.75rem + 2.75rem + 0.75rem)'

/** A dialog that holds a whole screen gives itself to the floating buttons in it: beneath a dialog none can be tapped. */
export const FloatingHost = createContext<HTMLElement | null>(null)

export interface FloatingActionButtonProps {
  label: string
  onClick: () => void
  icon?: ReactNode
  /** Distance from the bottom edge. */
  bottom?: string
  testId?: string
  /** Where it stands, when not above the page: a dialog keeps the rest of the page from being tapped. */
  container?: HTMLElement
}

/** The round button that adds something to a phone's list. */
export function FloatingActionButton({
  label,
  onClick,
  icon,
  bottom = LIST_FAB_BOTTOM_OFFSET,
  testId = 'mobile-list-fab',
  container,
}: FloatingActionButtonProps) {
  const host = use(FloatingHost)
  if (typeof document === 'undefined') return null
  return createPortal(
    <button
      type="button"
      aria-label={label}
      title={label}
      data-testid={testId}
      data-pinned
      data-add-button
      onClick={onClick}
      className="fixed right-[calc(1rem+var(--safe-right))] z-30 flex size-14 items-center justify-center rounded-full bg-primary text-primary-foreground shadow-float transition-transform active:scale-95 [&_svg:not([class*=size-])]:size-7"
      style={{ bottom }}
    >
      {icon ?? <Plus />}
    </button>,
    container ?? host ?? document.body,
  )
}
