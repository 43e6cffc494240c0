/*
 * Lists the hooks it is given as cards, with copying, editing and deleting on each card and a
 * button for adding above them. Adding and editing share the one dialog at the end. The phone
 * layout changes how the actions and the add button look, not what they do.
 */
import { Copy, Pencil, Plus, Trash2 } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { copyAndTell } from '@/hooks/business/copyAndTell'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { MarketingHook } from '@/lib/business/marketing'
import { deleteHook } from '@/lib/business/marketingDataStore'
import { CardGrid, ItemCard, ON_CARD_HOVER_CLASS } from '../ItemCard'
import { HookDialog } from './HookDialog'

export function HookLibrary({ hooks }: { hooks: MarketingHook[] }) {
  const isPhone = usePhoneLayout()
  // The subject decides what the dialog does: `show(hook)` opens it for editing, `show(undefined)`
  // for adding.
  const editor = useDialog<MarketingHook | undefined>()

  // Builds one list of actions and draws it in two ways, so a new action appears in both layouts.
  // The label serves as React key and as the start of the accessible name, 'Copy' giving 'Copy
  // hook', so labels must differ from each other.
  function actionsOf(hook: MarketingHook) {
    const actions = [
      { label: 'Copy', icon: <Copy />, onClick: () => void copyAndTell(hook.text) },
      { label: 'Edit', icon: <Pencil />, onClick: () => editor.show(hook) },
      {
        label: 'Delete',
        icon: <Trash2 />,
        destructive: true,
        // The deletion is handed over as a function for `storeAndTell` to run, with the text to
        // report. `void` drops the result, as a click handler has no use for it.
        onClick: () => void storeAndTell(() => deleteHook(hook.id), 'Hook deleted'),
      },
    ]
    // The menu is named after the hook's text, whereas the icon buttons below have only their
    // action as a name.
    if (isPhone) return <ItemActionsMenu itemName={hook.text} actions={actions} sheetTestId="mobile-hook-sheet" />
    return (
      <span className={`flex items-center ${ON_CARD_HOVER_CLASS}`}>
        {actions.map(({ label, icon, destructive, onClick }) => (
          <Button
            key={label}
            variant="ghost"
            size="icon-sm"
            aria-label={`${label} hook`}
            className={destructive ? 'text-destructive' : 'text-muted-foreground'}
            onClick={onClick}
          >
            {icon}
          </Button>
        ))}
      </span>
    )
  }

  return (
    <>
      <div className="flex items-center justify-between gap-3">
        <p className="text-dense text-muted-foreground">
          Collection of hooks to grab attention at the start of your content
        </p>
        {isPhone ? (
          <FloatingActionButton label="Add hook" testId="mobile-page-fab" onClick={() => editor.show(undefined)} />
        ) : (
          <Button onClick={() => editor.show(undefined)}>
            <Plus />
            Add Hook
          </Button>
        )}
      </div>
      <CardGrid columns="md:grid-cols-2">
        {hooks.map((hook) => (
          <li key={hook.id}>
            <ItemCard
              title={hook.text}
              actions={actionsOf(hook)}
              footer={<Badge variant="outline">{hook.category}</Badge>}
            />
          </li>
        ))}
      </CardGrid>
      <HookDialog {...editor.props} hook={editor.subject} />
    </>
  )
}
