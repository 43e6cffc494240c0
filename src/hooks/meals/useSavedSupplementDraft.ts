/*
 * Keeps the texts of one saved supplement while they are typed, and sends only the changed fields
 * when asked to save. The stored item is turned into plain texts for the inputs and back into
 * nullable fields for the server. A save chain compares the draft with what was last loaded or
 * saved; new server data enters only while the two agree.
 */
import { useEffect, useState } from 'react'
import { useSaveChain } from '@/hooks/editing/useSaveChain'
import { type ChangeSince, changesSince } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import type { SupplementLibraryItem } from '@/lib/meals/supplements'

const textsOf = (item: SupplementLibraryItem) => ({
  name: item.name,
  default_dosage: item.default_dosage ?? '',
  default_time_of_day: item.default_time_of_day ?? '',
  default_notes: item.default_notes ?? '',
  default_link: item.default_link ?? '',
})

type Texts = ReturnType<typeof textsOf>

/**
 * The way back from `textsOf`: an emptied text is stored as null, and a blank name as 'Untitled'.
 * Only the name is trimmed.
 */
const fieldsOf = (texts: Texts) => ({
  name: texts.name.trim() || 'Untitled',
  default_dosage: texts.default_dosage || null,
  default_time_of_day: texts.default_time_of_day || null,
  default_notes: texts.default_notes || null,
  default_link: texts.default_link || null,
})

/** A saved supplement while it is edited in place. What comes from the server never replaces newer typing. */
export function useSavedSupplementDraft(
  item: SupplementLibraryItem,
  update: (changes: ChangeSince<SupplementLibraryItem> & { id: string }) => Promise<unknown>,
) {
  const [draft, setDraft] = useState(() => textsOf(item))
  const { status, loaded, isDirty, save } = useSaveChain({
    value: draft,
    recordKey: `saved-supplement:${item.id}`,
    isSame: isSameValue,
    // Both sides pass through `fieldsOf` before they are compared, so 'Zinc' and 'Zinc ' count as
    // the same name.
    save: (texts, seen) => update({ id: item.id, ...changesSince(fieldsOf(seen), fieldsOf(texts)) }),
    title: 'Error',
    failed: 'Failed to update supplement',
  })
  // The draft and the chain's base must move together: with only the draft replaced, data from the
  // server would look like an unsaved edit.
  useEffect(() => {
    if (isDirty()) return
    const stored = textsOf(item)
    setDraft(stored)
    loaded(stored)
  }, [item, loaded, isDirty])

  return {
    draft,
    // Builds on the latest draft, so two changes in a row don't undo each other.
    set: (changes: Partial<Texts>) => setDraft((before) => ({ ...before, ...changes })),
    isChanged: status !== 'saved',
    /** Stores the row if it was changed. */
    save: async () => isDirty() && save(),
  }
}
