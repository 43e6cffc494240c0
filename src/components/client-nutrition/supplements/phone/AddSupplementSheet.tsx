/*
 * Lets the user search the saved supplements and hand one of them, or a typed name, back to the
 * caller. The sheet adds nothing itself: a tapped row goes to onAddSaved, and the typed text goes
 * to onAddCustom by its own row or by Enter. Neither path closes the sheet here, so the caller
 * decides whether it stays open for more. The search text is local state and starts empty on each
 * opening.
 */
import { Plus } from 'lucide-react'
import { type KeyboardEvent, useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { releaseKeyboardInput } from '@/components/ui/phone/phoneKeyboard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Spinner } from '@/components/ui/Spinner'
import { useSavedSupplements } from '@/hooks/meals/useSupplementPlans'
import type { DialogProps } from '@/hooks/useDialog'
import { matchesSearch, normalizeSearchText } from '@/lib/base/search'
import type { SupplementLibraryItem } from '@/lib/meals/supplements'

interface AddSupplementSheetProps extends DialogProps {
  planName: string
  /**
   * Called once per tap on a row, so tapping the same row twice hands over the same supplement
   * twice.
   */
  onAddSaved: (saved: SupplementLibraryItem) => void
  onAddCustom: (name: string) => void
}

/** By then the search field has taken the keyboard over. */
const KEYBOARD_TAKEN_MS = 300

/** Adds supplements to the plan: several saved ones in a row, or one by its name. */
export function AddSupplementSheet({ open, onOpenChange, planName, onAddSaved, onAddCustom }: AddSupplementSheetProps) {
  const { items, isLoading, error, refetch } = useSavedSupplements()
  const [search, setSearch] = useState('')
  // Holds the open value of the last render, so the change from closed to open can be noticed
  // while rendering.
  const [wasOpen, setWasOpen] = useState(open)
  // Setting state during render makes React render again before anything is painted, so a reopened
  // sheet never flashes the old search. The text is cleared on opening only, which leaves the list
  // unchanged while the sheet closes. Without the comparison with wasOpen this would loop.
  if (open !== wasOpen) {
    setWasOpen(open)
    if (open) setSearch('')
  }
  // The caller may have opened the keyboard before showing the sheet, as openAdding in
  // SupplementPlanEditor does. This lets go of it after 300 ms, and closing sooner cancels the
  // timer.
  useEffect(() => {
    if (!open) return
    const timer = setTimeout(releaseKeyboardInput, KEYBOARD_TAKEN_MS)
    return () => clearTimeout(timer)
  }, [open])

  const typed = search.trim()
  const found = items.filter(({ name }) => matchesSearch(typed, name)).toSorted((a, b) => a.name.localeCompare(b.name))
  // Compares whole names, unlike the search above. With "Zinc" saved, typing "Zinc" hides the
  // custom row, while "Zin" still offers it, even if the search finds "Zinc" for it.
  const isSaved = items.some(({ name }) => normalizeSearchText(name.trim()) === normalizeSearchText(typed))

  function handleKeyDown(event: KeyboardEvent) {
    // Enter adds a custom supplement only when no saved one matches, so it cannot pass over a row
    // in sight. The isComposing check ignores the Enter that merely confirms a word in an input
    // method, as used for Japanese.
    if (event.key === 'Enter' && typed && found.length === 0 && !event.nativeEvent.isComposing) onAddCustom(typed)
  }

  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      height="full"
      autoFocusSearch
      data-testid="add-supplement-sheet"
      title="Add supplement"
      subtitle={`→ ${planName}`}
      action={
        <Button variant="ghost" data-testid="add-supplement-done" onClick={() => onOpenChange(false)}>
          Done
        </Button>
      }
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the key of the field inside */}
      <div onKeyDown={handleKeyDown} className="sticky top-0 z-10 bg-card px-1 pb-2">
        <MobileSearchField
          value={search}
          onChange={setSearch}
          placeholder="Search supplements..."
          label="Search supplements"
          testId="add-supplement-search"
        />
      </div>
      {isLoading && (
        <div className="flex justify-center py-8">
          <Spinner label="Loading" />
        </div>
      )}
      {error && <LoadFailed inline what="Your saved supplements" error={error} onRetry={refetch} className="px-2" />}
      {found.map((saved) => (
        <SheetRow
          key={saved.id}
          data-testid="add-supplement-row"
          icon={<Plus />}
          label={saved.name}
          sublabel={[saved.default_dosage, saved.default_time_of_day].filter(Boolean).join(' · ')}
          onClick={() => onAddSaved(saved)}
        />
      ))}
      {!isLoading && !error && found.length === 0 && (items.length > 0 || !typed) && (
        <div className="px-2 py-6 text-center text-muted-foreground text-sm">
          {items.length > 0 ? (
            'No supplements match'
          ) : (
            <>
              <p className="font-medium text-foreground">No supplements in your library yet</p>
              <p>Type a name above to add a custom supplement.</p>
            </>
          )}
        </div>
      )}
      {typed && !isSaved && (
        <SheetRow
          data-testid="add-supplement-custom"
          icon={<Plus />}
          tone="primary"
          label={`Add "${typed}" as a custom supplement`}
          sublabel="Not in the library. Dosage and timing next."
          onClick={() => onAddCustom(typed)}
        />
      )}
    </BottomSheet>
  )
}
