/*
 * Lists the saved supplements and lets them be added, edited, copied and deleted. Data comes from
 * `useSupplementLibrary`; the state kept here is just which item waits for a confirmed deletion
 * and which was created last. Edits live in the rows, which call `updateItem` themselves. After a
 * creation the returned id marks its row as new, and that row then takes the focus.
 */
import { Pill, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import { scrollIntoViewOnPhone } from '@/components/ui/phone/phoneKeyboard'
import { type NewSupplement, useSupplementLibrary } from '@/hooks/meals/useSupplementPlans'
import type { SupplementLibraryItem } from '@/lib/meals/supplements'
import { SupplementLibraryRow } from './SupplementLibraryRow'
import { SupplementTable } from './SupplementTable'

/** A finger misses more easily than a mouse. */
const isTouchScreen = () => window.matchMedia('(hover: none)').matches

/** The supplements that a coach has saved, to be changed in place. */
export function SupplementLibraryEditor() {
  const { items, isLoading, error, refetch, createItem, isCreating, updateItem, deleteItem } = useSupplementLibrary()
  // Holds the item that the confirmation asks about; null means that the dialog is closed.
  const [doubted, setDoubted] = useState<SupplementLibraryItem | null>(null)
  const [newestId, setNewestId] = useState('')

  // The hook reports what fails.
  const create = (item: NewSupplement) =>
    void createItem(item).then(
      ({ id }) => setNewestId(id),
      () => {},
    )
  const add = () => create({ name: 'New Supplement' })
  // "Zinc" becomes "Zinc (copy)". The copy is made from the stored item, so text still unsaved in
  // the row's draft isn't part of it.
  const duplicate = ({ name, ...defaults }: SupplementLibraryItem) => create({ ...defaults, name: `${name} (copy)` })
  const remove = (item: SupplementLibraryItem) => void deleteItem(item).catch(() => {})

  if (isLoading) return <PageSkeleton />
  // Has to come before the check for an empty list, or a failed load without items would claim
  // that nothing was saved.
  if (error) {
    return (
      <Card>
        <LoadFailed what="Your supplements" error={error} onRetry={refetch} />
      </Card>
    )
  }
  if (items.length === 0) {
    return (
      <Card>
        <EmptyState
          icon={<Pill />}
          title="No saved supplements"
          description="Save your frequently used supplements here for quick access when building plans"
          action={{ label: 'Add Supplement', onClick: add }}
        />
      </Card>
    )
  }
  // Deleting takes effect at once with a mouse, while a device without hover first sets `doubted`
  // and waits for the dialog. The bottom padding appears while a field has the focus, which gives
  // the last rows room to scroll up.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps the focused field clear of the phone's keyboard
    <div
      className="flex flex-col gap-3 phone:has-[:is(input,textarea):focus]:pb-[50dvh]"
      onFocus={({ target }) => target.matches('input, textarea') && scrollIntoViewOnPhone(target)}
    >
      {/* Beside the tabs of the page. */}
      <Button className="self-end md:absolute md:top-0 md:right-0" busy={isCreating} onClick={add}>
        <Plus />
        Add Supplement
      </Button>
      <SupplementTable variant="library">
        {items.map((item) => (
          <SupplementLibraryRow
            key={item.id}
            item={item}
            isNew={item.id === newestId}
            onSave={updateItem}
            onDuplicate={() => duplicate(item)}
            onDelete={() => (isTouchScreen() ? setDoubted(item) : remove(item))}
          />
        ))}
      </SupplementTable>
      <ConfirmDialog
        open={doubted !== null}
        onOpenChange={(open) => !open && setDoubted(null)}
        title={`Delete "${doubted?.name}" from your library?`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => doubted && remove(doubted)}
      />
    </div>
  )
}
