import { Ellipsis } from 'lucide-react'
import { Fragment } from 'react'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { Button } from './Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from './DropdownMenu'
import { type ItemAction, ItemActionsMenu, useMenuChoice } from './ItemActions'

interface ActionsMenuProps {
  itemName: string
  /** Below the name, in the phone's sheet. */
  subtitle?: string
  actions: readonly ItemAction[]
  triggerClassName?: string
  /** For screen readers, in place of "Actions for" and the name. */
  triggerLabel?: string
  /** Of the phone's sheet. */
  sheetTestId?: string
}

/** What can be done with an item of a list: a menu on the desk, a sheet on phones. Nothing without actions. */
export function ActionsMenu(props: ActionsMenuProps) {
  const { itemName, actions, triggerClassName, triggerLabel = `Actions for ${itemName}` } = props
  const isPhone = usePhoneLayout()
  const { choose, onCloseAutoFocus } = useMenuChoice()
  if (isPhone) return <ItemActionsMenu {...props} />
  if (actions.length === 0) return null
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label={triggerLabel}
          className={cn('text-muted-foreground data-[state=open]:bg-accent', triggerClassName)}
        >
          <Ellipsis />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" onCloseAutoFocus={onCloseAutoFocus}>
        {actions.map(({ key, label, icon, destructive, disabled, ...action }, at) => (
          <Fragment key={key ?? label}>
            {destructive && at > 0 && <DropdownMenuSeparator />}
            <DropdownMenuItem
              variant={destructive ? 'destructive' : 'default'}
              disabled={disabled}
              onSelect={() => choose(action)}
            >
              {icon}
              {label}
            </DropdownMenuItem>
          </Fragment>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
