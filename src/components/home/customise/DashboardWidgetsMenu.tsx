/*
 * Renders a dropdown with one checkbox for each entry of DASHBOARD_WIDGETS, ticked while the
 * layout holds an entry of that type. The layout and the function that changes it both come from
 * useDashboardLayout, so the menu keeps no selection of its own. The trigger stays disabled until
 * that hook reports ready. Preventing the default of an item's select event keeps the menu open,
 * so several widgets can be switched in one go.
 */
import { ChevronDown, LayoutGrid } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { useDashboardLayout } from '@/hooks/home/useDashboardLayout'
import { DASHBOARD_WIDGETS, newWidgetEntry, type WidgetType, withoutWidget } from '@/lib/home/layout'
import { WIDGET_ICONS } from '../widgetIcons'

/** Chooses which widgets stand on the dashboard. */
export function DashboardWidgetsMenu() {
  const { ready, layout, change } = useDashboardLayout()
  // Switching on also takes out an entry of the same type before appending a new one, so a type
  // cannot stand twice. The new entry lands last: A and B with C switched on become A, B, C.
  const toggle = (type: WidgetType, isOn: boolean) =>
    change((current) => (isOn ? [...withoutWidget(current, type), newWidgetEntry(type)] : withoutWidget(current, type)))

  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger asChild>
        <Button variant="outline" disabled={!ready}>
          <LayoutGrid />
          Widgets
          <ChevronDown className="text-muted-foreground" />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="w-88">
        {DASHBOARD_WIDGETS.map(({ type, title, description }) => {
          const Icon = WIDGET_ICONS[type]
          return (
            <DropdownMenuCheckboxItem
              key={type}
              checked={layout.some((entry) => entry.type === type)}
              onCheckedChange={(isOn) => toggle(type, isOn)}
              onSelect={(event) => event.preventDefault()}
              className="h-auto items-start gap-3 py-2 [&>[data-state=checked]]:top-2.5"
            >
              <Icon className="mt-0.5 size-4 shrink-0" />
              <span className="min-w-0">
                <span className="block font-medium">{title}</span>
                <span className="block text-muted-foreground text-xs">{description}</span>
              </span>
            </DropdownMenuCheckboxItem>
          )
        })}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
