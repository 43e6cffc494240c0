/*
 * Edits one supplement plan on a phone. useSupplementPlanDraft holds the working copy; the inline
 * name field and the sheets change that copy through set and rows, and guard.save, behind the
 * round button, hands it on for storing. The editor also puts its guard into the panel's guardRef,
 * so code outside can reach it while a plan is open. Each sheet has its own dialog state, and
 * those for text and items also remember their subject. Without a plan only the chip, a hint and
 * the plan picker remain.
 */
import { Check, Ellipsis, Pill, Save } from 'lucide-react'
import { useLayoutEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { UnfinishedWorkDialog } from '@/components/ui/editing/RecordEditorDialogs'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { MobileList, MobileListAddRow, MobileListEmpty } from '@/components/ui/phone/MobileList'
import { keepKeyboardOpen, leaveField } from '@/components/ui/phone/phoneKeyboard'
import { SheetCard } from '@/components/ui/phone/SheetCard'
import type { SupplementsPanel } from '@/hooks/client-nutrition/useSupplementsPanel'
import { useSupplementPlanDraft } from '@/hooks/meals/useSupplementPlanDraft'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import {
  fillFromLibrary,
  newSupplementItem,
  type SupplementLibraryItem,
  supplementPlanSummary,
} from '@/lib/meals/supplements'
import { AddSupplementSheet } from './AddSupplementSheet'
import { MobileSupplementRow } from './MobileSupplementRow'
import { SupplementItemSheet } from './SupplementItemSheet'
import { SupplementPlanActionsSheet } from './SupplementPlanActionsSheet'
import { SupplementPlanPickerSheet } from './SupplementPlanPickerSheet'
import { type SupplementPlanText, SupplementTextSheet } from './SupplementTextSheet'

/** A client's supplement plan on a phone: edited in place and in sheets, and stored by the one button. */
export function SupplementPlanEditor({ panel }: { panel: SupplementsPanel }) {
  const { plan, guardRef, isUpdating, savePlan } = panel
  // The draft starts from plan and is the source of everything shown below, apart from fallbacks
  // to the plan's name. rows changes the list of items and set changes the other fields.
  const { draft, set, rows, guard, leftWork } = useSupplementPlanDraft(plan, savePlan, { isList: true })
  const [isRenaming, setIsRenaming] = useState(false)
  const plans = useDialog()
  const actions = useDialog()
  const adding = useDialog()
  // The subject is the field being edited, so one sheet serves both the description and the notes.
  const text = useDialog<SupplementPlanText>()
  // The subject is an item's id rather than the item. The sheet looks it up in the current items
  // on each render and so shows the latest edits, not a copy from when it was opened.
  const item = useDialog<string>()
  // Runs after every render because it has no dependency list, so the ref holds the guard of the
  // latest render and not one that knows an older draft. The cleanup empties the ref before each
  // new run and on unmount, so no guard outlives the editor. As a layout effect it is done before
  // the browser paints.
  useLayoutEffect(() => {
    guardRef.current = plan ? guard : null
    return () => {
      guardRef.current = null
    }
  })

  const { items } = draft
  // A name of spaces counts as none. With the draft at "  " and the plan called "Summer", the chip
  // shows "Summer" while the card below shows "Untitled plan".
  const name = draft.name.trim()
  // False without a plan, which leaves the save button disabled and shown as "Saved".
  const isDirty = plan !== null && guard.isDirty()
  // No field has been picked before the first openText, yet SupplementTextSheet is already
  // rendered and needs a valid key to read from the draft. Notes fills that gap.
  const textField = text.subject ?? 'notes'

  // Reached from the summary card and from the actions sheet. The keyboard is claimed within the
  // tap itself, since mobile browsers may refuse to raise it for a field focused later without a
  // tap.
  function openText(field: SupplementPlanText) {
    keepKeyboardOpen()
    text.show(field)
  }

  // Claims the keyboard in the tap as openText does; AddSupplementSheet lets go of it again
  // shortly after opening.
  function openAdding() {
    keepKeyboardOpen()
    adding.show()
  }

  // Leaves the sheet open so that several can be added in a row. The toast is the sign that a tap
  // worked, and it says that the supplement is only in the draft until the plan is saved.
  function addSaved(saved: SupplementLibraryItem) {
    rows.append(fillFromLibrary(newSupplementItem(), saved))
    toast.success(`Added "${saved.name}"`, { description: `To ${name || 'the plan'}. Save to keep it.` })
  }

  // The new item is created first because its id is needed twice, in the row and as the subject of
  // the item sheet. React batches these updates, so the add sheet closes and the item sheet opens
  // with the row already in the list. Without the append the item sheet would find no such id and
  // stay closed.
  function addCustom(typed: string) {
    const added = newSupplementItem({ name: typed })
    rows.append(added)
    adding.close()
    item.show(added.id)
  }

  return (
    <div className="flex flex-col gap-3 pb-24">
      <ChipRow
        data-testid="mobile-supplements-chip-row"
        className="sticky top-[calc(var(--client-bar-h,3.3rem)-0.5rem)] z-10 -mx-1 bg-background px-1 py-1"
        trailing={
          <Button
            size="icon"
            variant={isDirty ? 'default' : 'outline'}
            data-testid="mobile-supplements-save"
            data-dirty={isDirty}
            aria-label={isDirty ? 'Save changes' : 'Saved'}
            busy={isUpdating}
            disabled={!isDirty || isUpdating}
            onClick={() => void guard.save()}
            className="relative rounded-full"
          >
            {isDirty ? <Save /> : <Check />}
            {isDirty && (
              <span
                aria-hidden
                data-testid="mobile-supplements-dirty"
                className="absolute -top-0.5 -right-0.5 size-2.5 rounded-full border-2 border-background bg-warning"
              />
            )}
          </Button>
        }
      >
        <Chip
          variant="primary"
          icon={<Pill />}
          data-testid="mobile-supplements-plan-chip"
          aria-haspopup="dialog"
          onClick={() => plans.show()}
        >
          {name || plan?.name || 'No plan'}
        </Chip>
        {plan && (
          <Chip
            variant="icon"
            icon={<Ellipsis />}
            data-testid="mobile-supplements-more-chip"
            aria-label="Plan actions"
            aria-haspopup="dialog"
            onClick={() => actions.show()}
          />
        )}
      </ChipRow>

      {plan ? (
        <>
          <SheetCard data-testid="mobile-supplements-summary" className="flex flex-col px-4 py-2">
            {isRenaming ? (
              <div className="flex items-center gap-2 py-1">
                <InlineRenameInput
                  value={draft.name}
                  placeholder="Plan name"
                  maxLength={300}
                  testId="mobile-supplements-name-input"
                  onCommit={(next) => {
                    // Renaming changes the draft only, so it marks the plan as unsaved like any
                    // other edit. Cancelling leaves the draft as it was.
                    set({ name: next })
                    setIsRenaming(false)
                  }}
                  onCancel={() => setIsRenaming(false)}
                />
                <Button onClick={leaveField}>Done</Button>
              </div>
            ) : (
              <button
                type="button"
                data-testid="mobile-supplements-name"
                onClick={() => setIsRenaming(true)}
                className="wrap-anywhere min-h-11 text-left font-semibold text-base"
              >
                {name || <span className="text-muted-foreground">Untitled plan</span>}
              </button>
            )}
            <TextButton
              testId="mobile-supplements-description"
              text={draft.description}
              placeholder="Add a description"
              onClick={() => openText('description')}
            />
            <p data-testid="mobile-supplements-counts" className="py-1 text-muted-foreground text-xs tabular-nums">
              {supplementPlanSummary(items)}
            </p>
            <TextButton
              testId="mobile-supplements-notes"
              label="General notes"
              text={draft.notes}
              placeholder="Add notes..."
              onClick={() => openText('notes')}
            />
          </SheetCard>
          <SheetCard data-testid="mobile-supplements-list" className="px-4 py-1">
            {items.length === 0 && <MobileListEmpty>No supplements yet. Tap + Add supplement.</MobileListEmpty>}
            <MobileList>
              {items.map((one) => (
                <MobileSupplementRow key={one.id} item={one} onOpen={item.show} />
              ))}
            </MobileList>
            <MobileListAddRow label="Add supplement" data-testid="mobile-add-supplement" onClick={openAdding} />
          </SheetCard>
          <FloatingActionButton label="Add supplement" testId="mobile-add-supplement-fab" onClick={openAdding} />
        </>
      ) : (
        <div className="flex flex-col items-center gap-3 py-16 text-muted-foreground text-sm">
          Select or create a supplement plan.
          <Button variant="outline" onClick={() => plans.show()}>
            Choose a plan
          </Button>
        </div>
      )}

      <UnfinishedWorkDialog {...leftWork} />
      <SupplementPlanPickerSheet {...plans.props} panel={panel} />
      {plan && (
        <>
          <SupplementPlanActionsSheet
            {...actions.props}
            panel={panel}
            plan={plan}
            draft={draft}
            onRename={(next) => set({ name: next })}
            onOpenText={openText}
          />
          <SupplementTextSheet
            {...text.props}
            field={textField}
            value={draft[textField]}
            onChange={(next) => set({ [textField]: next })}
          />
          <SupplementItemSheet
            {...item.props}
            items={items}
            itemId={item.subject}
            onChange={rows.change}
            onMove={rows.move}
            onRemove={rows.remove}
          />
          <AddSupplementSheet
            {...adding.props}
            planName={name || plan.name || 'Supplement plan'}
            onAddSaved={addSaved}
            onAddCustom={addCustom}
          />
        </>
      )}
    </div>
  )
}

interface TextButtonProps {
  testId: string
  /**
   * Left out for the description, which then shows its text or placeholder without a heading.
   */
  label?: string
  text: string
  placeholder: string
  onClick: () => void
}

/**
 * Shows a text of the plan that opens its sheet when tapped. Text made only of spaces or line
 * breaks counts as empty and gives the placeholder; otherwise it is shown untrimmed with its line
 * breaks, cut off after two lines.
 */
const TextButton = ({ testId, label, text, placeholder, onClick }: TextButtonProps) => (
  <button type="button" data-testid={testId} onClick={onClick} className="min-h-11 py-1.5 text-left text-sm">
    {label && <span className="block font-medium text-xs">{label}</span>}
    {text.trim() ? (
      <span className="wrap-anywhere line-clamp-2 whitespace-pre-line text-muted-foreground">{text}</span>
    ) : (
      <span className="text-muted-foreground italic">{placeholder}</span>
    )}
  </button>
)
