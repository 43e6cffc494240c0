/*
 * A dropdown that adds widget types to the board and takes them off. The ticks are counted from
 * `layout` on each render, so a tick moves only once the caller passes the changed layout back.
 */
import { ChevronDown, LayoutGrid, Plus } from 'lucide-react'
import { Fragment } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { catalogueWidget, type ProgressWidgetType, WIDGET_TYPES } from '@/lib/progress/board'
import type { ProgressLayout } from '@/lib/progress/layout'
import { WIDGET_ICONS } from './widgetChrome'

interface WidgetsMenuProps {
  layout: ProgressLayout
  onAdd: (type: ProgressWidgetType) => void
  /**
   * Gets the type and no id, even when several widgets of that type are on the board.
   */
  onRemoveType: (type: ProgressWidgetType) => void
}

/**
 * The menu closes after a choice unless the select event's default is prevented; this lets several
 * widgets be chosen in one go.
 */
const keepOpen = (event: Event) => event.preventDefault()

/** Chooses what stands on the board. */
export function WidgetsMenu({ layout, onAdd, onRemoveType }: WidgetsMenuProps) {
  // Not modal, so the page behind stays usable while the menu is open.
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger asChild>
        <Button variant="outline">
          <LayoutGrid />
          Widgets
          <ChevronDown className="text-muted-foreground" />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="w-72">
        {WIDGET_TYPES.map((type) => {
          const { title, hint, isNew, isRepeatable } = catalogueWidget(type)
          const Icon = WIDGET_ICONS[type]
          // With 0 the item is unticked and a choice adds the type. With 1 it is ticked and a
          // choice removes it. With 3 it also says "3 on the page", and a choice makes one
          // `onRemoveType` call.
          const count = layout.filter((widget) => widget.type === type).length
          // The key sits on the fragment because a type can give two menu items.
          return (
            <Fragment key={type}>
              <DropdownMenuCheckboxItem
                checked={count > 0}
                onCheckedChange={() => (count > 0 ? onRemoveType(type) : onAdd(type))}
                onSelect={keepOpen}
                className="h-auto items-start gap-3 py-2 [&>[data-state=checked]]:top-2.5"
              >
                <Icon className="mt-0.5 size-4 shrink-0" />
                <span className="min-w-0">
                  <span className="flex flex-wrap items-center gap-x-2 font-medium">
                    {title}
                    {isNew && <Badge variant="info">New</Badge>}
                  </span>
                  {hint && <span className="block text-muted-foreground text-xs">{hint}</span>}
                  {count > 1 && <span className="block text-muted-foreground text-xs">{count} on the page</span>}
                </span>
              </DropdownMenuCheckboxItem>
              {isRepeatable && count > 0 && (
                <DropdownMenuItem
                  onSelect={(event) => {
                    keepOpen(event)
                    onAdd(type)
                  }}
                  className="pl-8"
                >
                  <Plus />
                  Add another chart
                </DropdownMenuItem>
              )}
            </Fragment>
          )
        })}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
