/*
 * Shows the catalogue of integrations as a list of foldable categories, for looking at only. The
 * panel keeps which category is open and hands each one its own open flag and a callback, so the
 * categories themselves hold no state. Every item carries the same "Coming Soon" badge: just its
 * name and icon are read from the catalogue.
 */
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { INTEGRATION_CATALOGUE, type IntegrationCategory } from '@/data/settings/integrations'

/** What the catalogue calls connected is so in no practice: nothing can be connected yet. */
export function IntegrationsPanel() {
  // One value for the whole panel, so at most one category is open. Opening a second one replaces
  // the first, whose open flag turns false in the same render. Null means that all are folded, as
  // at the start.
  const [openCategory, setOpenCategory] = useState<string | null>(null)
  return (
    <Card className="divide-y divide-border">
      {INTEGRATION_CATALOGUE.map((category) => (
        <Category
          key={category.value}
          category={category}
          open={category.value === openCategory}
          onOpenChange={(open) => setOpenCategory(open ? category.value : null)}
        />
      ))}
    </Card>
  )
}

/**
 * Open and onOpenChange have the names that Collapsible expects, because Category passes them on
 * unchanged.
 */
interface CategoryProps {
  category: IntegrationCategory
  open: boolean
  onOpenChange: (open: boolean) => void
}

/**
 * The rest of the props, here called fold, goes to Collapsible as a whole, so a prop added to
 * CategoryProps would land there too unless it is taken out first. The first badge counts the
 * items and can be read while the category is folded. Names serve as keys and must be unique
 * within a category.
 */
const Category = ({ category: { title, description, items }, ...fold }: CategoryProps) => (
  <Collapsible {...fold}>
    <CollapsibleTrigger className="group flex min-h-14 w-full items-center gap-3 px-4 py-2.5 text-left hover:bg-accent/40">
      <span className="min-w-0 flex-1">
        <span className="block font-medium text-sm">{title}</span>
        <span className="block text-muted-foreground text-xs">{description}</span>
      </span>
      <Badge>{items.length}</Badge>
      <ChevronDown className="size-4 shrink-0 text-muted-foreground transition-transform group-data-[state=open]:rotate-180" />
    </CollapsibleTrigger>
    <CollapsibleContent>
      <ul className="grid gap-x-6 px-4 pb-3 md:grid-cols-2">
        {items.map(({ name, icon }) => (
          <li key={name} className="flex min-h-9 items-center gap-2.5 text-dense touch:min-h-11">
            <span aria-hidden="true">{icon}</span>
            <span className="min-w-0 flex-1">{name}</span>
            <Badge>Coming Soon</Badge>
          </li>
        ))}
      </ul>
    </CollapsibleContent>
  </Collapsible>
)
