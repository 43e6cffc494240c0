/*
 * Lists the content pillars as cards and guards both ends of their allowed number: adding is
 * closed off at the maximum and deleting is refused at the minimum. One PillarDialog below the
 * grid serves adding and editing, and the editor state tells it which of the two is meant. The
 * phone layout offers the same actions through a floating button and a menu on each card.
 */
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { MAX_PILLARS, type MarketingPillar, MIN_PILLARS } from '@/lib/business/marketing'
import { deletePillar, getPillars } from '@/lib/business/marketingDataStore'
import { CardGrid, ItemCard, ON_CARD_HOVER_CLASS } from '../ItemCard'
import { PillarDot } from '../PillarSelect'
import { PillarDialog } from './PillarDialog'

export function PillarsPanel() {
  const isPhone = usePhoneLayout()
  const pillars = useStoredRecords(getPillars)
  // Undefined is a valid subject here and means a new pillar, so a missing subject doesn't mean
  // that the dialog is closed.
  const editor = useDialog<MarketingPillar | undefined>()
  // At or above the maximum, so a store that already holds more pillars than allowed counts as
  // full too.
  const isFull = pillars.length >= MAX_PILLARS

  // Counts the pillars in the store at the time of the click, not the ones last rendered. If the
  // minimum were 4, a fifth pillar could go, but with four left the delete would be refused and
  // the store not touched.
  function handleDelete(id: string) {
    if (getPillars().length <= MIN_PILLARS) toast.error(`Minimum ${MIN_PILLARS} pillars required`)
    else storeAndTell(() => deletePillar(id), 'Pillar deleted')
  }

  // Both layouts draw from one list of actions, so an action added here appears in the phone menu
  // and among the card's icon buttons alike.
  function actionsOf(pillar: MarketingPillar) {
    const actions = [
      { label: 'Edit', icon: <Pencil />, onClick: () => editor.show(pillar) },
      { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => handleDelete(pillar.id) },
    ]
    if (isPhone) return <ItemActionsMenu itemName={pillar.name} actions={actions} sheetTestId="mobile-pillar-sheet" />
    // The buttons show only an icon, so the label carries the action and the pillar's name, such
    // as "Edit Education". Without the name, screen readers would hear the same two labels on each
    // card.
    return (
      <span className={`flex items-center ${ON_CARD_HOVER_CLASS}`}>
        {actions.map(({ label, icon, destructive, onClick }) => (
          <Button
            key={label}
            variant="ghost"
            size="icon-sm"
            aria-label={`${label} ${pillar.name}`}
            className={destructive ? 'text-destructive' : 'text-muted-foreground'}
            onClick={onClick}
          >
            {icon}
          </Button>
        ))}
      </span>
    )
  }

  // When the list is full, the wide layout keeps its button but disables it, while the phone
  // layout drops the floating one. The range in the subtitle is plain text, so a change to
  // MIN_PILLARS or MAX_PILLARS has to be carried over by hand.
  return (
    <>
      <div className="flex items-center justify-between gap-3">
        <div>
          <h2 className="font-semibold text-subtitle">Content Pillars</h2>
          <p className="text-dense text-muted-foreground">Define 4-8 core themes for your content strategy</p>
        </div>
        {!isPhone && (
          <Button disabled={isFull} onClick={() => editor.show(undefined)}>
            <Plus />
            Add Pillar
          </Button>
        )}
      </div>
      {isPhone && !isFull && (
        <FloatingActionButton label="Add pillar" testId="mobile-page-fab" onClick={() => editor.show(undefined)} />
      )}
      <CardGrid columns="md:grid-cols-2 xl:grid-cols-4">
        {pillars.map((pillar) => (
          <li key={pillar.id}>
            <ItemCard
              title={
                <span className="flex items-baseline gap-2">
                  <PillarDot color={pillar.color} />
                  <span className="min-w-0">{pillar.name}</span>
                </span>
              }
              actions={actionsOf(pillar)}
            >
              <p className="wrap-anywhere line-clamp-2 text-dense text-muted-foreground phone:text-sm">
                {pillar.description || 'No description'}
              </p>
            </ItemCard>
          </li>
        ))}
      </CardGrid>
      <PillarDialog {...editor.props} pillar={editor.subject} />
    </>
  )
}
