import { Ellipsis, EllipsisVertical } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { BottomSheet } from './phone/BottomSheet'
import { SheetRow, type SheetRowTone } from './phone/SheetRow'

export interface ItemAction {
  key?: string
  label: string
  sublabel?: string
  icon?: ReactNode
  tone?: SheetRowTone
  destructive?: boolean
  disabled?: boolean
  /** Puts a field on the page that takes the focus: runs once the menu has closed and given it back. */
  opensField?: boolean
  /** On the row of a phone's sheet. */
  'data-testid'?: string
  onClick: () => void
}

/** Runs the chosen action of a menu, at once or after it has closed. */
export function useMenuChoice() {
  const afterClosing = useRef<(() => void) | null>(null)
  return {
    choose({ opensField, onClick }: Pick<ItemAction, 'opensField' | 'onClick'>) {
      if (opensField) afterClosing.current = onClick
      else onClick()
    },
    onCloseAutoFocus(event: Event) {
      if (!afterClosing.current) return
      event.preventDefault()
      afterClosing.current()
      afterClosing.current = null
    },
  }
}

export interface ItemActionsSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  title?: string
  subtitle?: string
  actions?: readonly ItemAction[]
  children?: ReactNode
  'data-testid'?: string
}

export function ItemActionsSheet({
  open,
  onOpenChange,
  title,
  subtitle,
  actions = [],
  children,
  ...props
}: ItemActionsSheetProps) {
  const { choose, onCloseAutoFocus } = useMenuChoice()
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title={title}
      subtitle={subtitle}
      onCloseAutoFocus={(event) => {
        event.preventDefault()
        onCloseAutoFocus(event)
      }}
      {...props}
    >
      {actions.map(({ key, onClick, opensField, ...row }, at) => (
        <SheetRow
          key={key ?? at}
          {...row}
          onClick={() => {
            onOpenChange(false)
            choose({ opensField, onClick })
          }}
        />
      ))}
      {children}
    </BottomSheet>
  )
}

export interface ItemActionsMenuProps {
  itemName: string
  /** Below the name, in the sheet. */
  subtitle?: string
  actions: readonly ItemAction[]
  triggerClassName?: string
  triggerLabel?: string
  /** Which way the dots of the button run. */
  orientation?: 'horizontal' | 'vertical'
  sheetTestId?: string
  /** More in the sheet, below the actions. */
  children?: ReactNode
}

/** The dots at the end of a row or card: what can be done with it, in a sheet. Nothing without actions. */
export function ItemActionsMenu({
  itemName,
  subtitle,
  actions,
  triggerClassName,
  triggerLabel,
  orientation = 'horizontal',
  sheetTestId,
  children,
}: ItemActionsMenuProps) {
  const [isOpen, setIsOpen] = useState(false)
  if (actions.length === 0 && !children) return null
  const Dots = orientation === 'vertical' ? EllipsisVertical : Ellipsis
  return (
    // The row around it opens on a click: none may get there, not even from the sheet.
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in
    <span className="inline-flex shrink-0" onClick={(event) => event.stopPropagation()}>
      <button
        type="button"
        aria-label={triggerLabel ?? `Actions for ${itemName}`}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(true)}
        className={cn(
          'flex size-11 items-center justify-center rounded-control text-muted-foreground hover:bg-accent active:bg-accent',
          triggerClassName,
        )}
      >
        <Dots className="size-5" />
      </button>
      <ItemActionsSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        title={itemName}
        subtitle={subtitle}
        actions={actions}
        data-testid={sheetTestId}
      >
        {children}
      </ItemActionsSheet>
    </span>
  )
}
