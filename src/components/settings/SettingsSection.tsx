/*
 * A card whose header opens and closes a group of settings. Whether it is open is either the
 * parent's to say or kept here, depending on the props. The content sits in a fieldset, through
 * which `isReadOnly` disables all native controls at once. The header is outside of it, so a
 * read-only card can still be opened and read.
 */
import { ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Card } from '@/components/ui/Card'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'

interface SettingsSectionProps {
  id: string
  title: string
  description: string
  icon: ReactNode
  /** Whether it starts open, when it keeps its own state. */
  defaultOpen?: boolean
  /**
   * Counts only together with `onOpenChange`. Given alone, it is ignored and the card keeps its
   * own state.
   */
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
  /** Shows the settings without letting anybody change them. */
  isReadOnly?: boolean
  children: ReactNode
}

/** A card that folds: the groups of settings on a tab. */
export function SettingsSection(props: SettingsSectionProps) {
  const { id, title, description, icon, defaultOpen = false, isOpen, onOpenChange, isReadOnly, children } = props
  // Reads `defaultOpen` once, on mounting; a later change of it does nothing.
  const [ownOpen, setOwnOpen] = useState(defaultOpen)
  // An `isOpen` without a handler would make a card that no press can fold, so both are needed.
  // The comparison is with undefined because false is a proper value: a closed card that the
  // parent controls.
  const isControlled = isOpen !== undefined && onOpenChange !== undefined
  return (
    <Card>
      <Collapsible
        data-testid={`settings-section-${id}`}
        open={isControlled ? isOpen : ownOpen}
        onOpenChange={isControlled ? onOpenChange : setOwnOpen}
      >
        <CollapsibleTrigger className="group flex min-h-15 w-full items-center gap-3 rounded-panel px-4 py-2.5 text-left hover:bg-accent/40">
          <span className="flex size-9 shrink-0 items-center justify-center rounded-control bg-primary/6 text-primary transition-colors group-data-[state=open]:bg-primary/12 [&_svg]:size-4.5">
            {icon}
          </span>
          <span className="min-w-0 flex-1">
            <span className="block font-semibold text-heading leading-5">{title}</span>
            <span className="block text-muted-foreground text-xs">{description}</span>
          </span>
          <ChevronRight className="size-4 shrink-0 text-muted-foreground transition-transform group-data-[state=open]:rotate-90" />
        </CollapsibleTrigger>
        <CollapsibleContent>
          <fieldset disabled={isReadOnly} className="flex min-w-0 flex-col gap-4 border-border border-t p-4">
            {children}
          </fieldset>
        </CollapsibleContent>
      </Collapsible>
    </Card>
  )
}
