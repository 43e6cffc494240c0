import { arrayMove } from '@dnd-kit/sortable'
import { useLayoutEffect, useMemo, useRef, useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { useRefusal } from '@/hooks/core/useViewOnly'
import { showTheirs } from '@/hooks/editing/showTheirs'
import { UnfinishedWork } from '@/hooks/editing/unfinishedWork'
import { useUnfinishedWork } from '@/hooks/editing/useUnfinishedWork'
import { useHeldLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useOneAtATime } from '@/hooks/useOneAtATime'
import { newId } from '@/lib/base/ids'
import { refreshedList, refreshedValues } from '@/lib/base/refreshedValues'
import type { NextRevision } from '@/lib/base/revisions'
import { isSameValue } from '@/lib/base/sameValue'
import {
  isBlankSupplementItem,
  newSupplementItem,
  type SupplementItem,
  type SupplementPlan,
  supplementPlanSnapshot,
} from '@/lib/meals/supplements'

/** What the form saves: trimmed texts, and the rows that hold something. */
export type SupplementPlanValues = NextRevision & {
  name: string
  description: string
  notes: string
  supplements_json: SupplementItem[]
}

/** Lets the host of a form ask before unsaved changes are lost. */
export interface SupplementPlanGuard {
  isDirty: () => boolean
  /** False when the plan could not be saved. The reason has been told. */
  save: () => Promise<boolean>
  /** The changes are given up: they are not offered again. */
  discard: () => void
}

interface Draft {
  name: string
  description: string
  notes: string
  items: SupplementItem[]
}

interface UnsavedPlan {
  name: string
  draft: Draft
  /** The stored plan that was edited. */
  before: Draft
}

/** A table shows at least one row; a phone's list may be empty. */
const withRow = (items: SupplementItem[], isList: boolean) =>
  items.length > 0 || isList ? items : [newSupplementItem()]

const draftOf = (plan: SupplementPlan | null | undefined, isList: boolean): Draft => ({
  name: plan?.name ?? '',
  description: plan?.description ?? '',
  notes: plan?.notes ?? '',
  items: withRow(plan?.supplements_json ?? [], isList),
})

const snapshotOf = ({ name, description, notes, items }: Draft) =>
  supplementPlanSnapshot(name, description, notes, items)

/** What was edited, over the plan that another tab or colleague has saved meanwhile. */
const refreshedDraft = (draft: Draft, before: Draft, fresh: Draft): Draft => ({
  ...refreshedValues(draft, before, fresh),
  items: isSameValue(draft.items, before.items)
    ? fresh.items
    : refreshedList(
        draft.items,
        before.items,
        fresh.items.filter((item) => !isBlankSupplementItem(item)),
        ({ id }) => id,
      ),
})

/** A plan while it is edited. */
export function useSupplementPlanDraft(
  plan: SupplementPlan | null | undefined,
  onSave: (values: SupplementPlanValues) => Promise<unknown>,
  { isList = false } = {},
) {
  const [draft, setDraft] = useState(() => draftOf(plan, isList))
  const [stored, setStored] = useState({ plan, draft })

  if (plan !== stored.plan) {
    const loaded = draftOf(plan, isList)
    const isSamePlan = plan?.id === stored.plan?.id
    setStored({ plan, draft: loaded })
    // Also a row that is still empty stays, as long as nothing else has changed.
    const isChanged = snapshotOf(loaded) !== snapshotOf(stored.draft)
    const isEdited = snapshotOf(draft) !== snapshotOf(stored.draft)
    if (!isSamePlan || (isChanged && !isEdited)) setDraft(loaded)
    else if (isChanged) setDraft(refreshedDraft(draft, stored.draft, loaded))
  }

  const isDirty = snapshotOf(draft) !== snapshotOf(stored.draft)
  useHeldLayout(isDirty)

  // A phone drops a page in the background: what was not saved is there again when the plan is.
  const userId = String(useAuth().user?.id)
  const planId = plan?.id ?? 'new'
  const unfinished = useMemo(
    () => new UnfinishedWork<UnsavedPlan>(userId, `supplement plan:${planId}`),
    [userId, planId],
  )
  // As in `UnfinishedForm`: what waits longer would keep a plan that was saved and closed meanwhile.
  useLayoutEffect(() => {
    if (isDirty) unfinished.edited(() => ({ name: draft.name, draft, before: stored.draft }))
    else unfinished.clear()
  }, [unfinished, isDirty, draft, stored.draft])
  const leftWork = useUnfinishedWork(unfinished, {
    // A phone may show no plan at all; elsewhere none means a new one.
    isReady: Boolean(plan) || !isList,
    isShown: (work) => snapshotOf(work.draft) === snapshotOf(stored.draft),
    restore: (work) => setDraft(refreshedDraft(work.draft, work.before, stored.draft)),
  })

  const refuses = useRefusal('can_edit_supplements')
  const edit = (change: (before: Draft) => Partial<Draft>) =>
    void (refuses() || setDraft((before) => ({ ...before, ...change(before) })))
  const set = (changes: Partial<Draft>) => edit(() => changes)
  const setItems = (change: (items: SupplementItem[]) => SupplementItem[]) =>
    edit(({ items }) => ({ items: change(items) }))

  const ownRevisions = useRef<string[]>([])
  async function save() {
    const name = draft.name.trim()
    if (!name) {
      toast.error('Give the plan a name first')
      return false
    }
    const revision = newId()
    const follows = [plan?.revision ?? null, ...ownRevisions.current.slice(-50)]
    // Its answer may get lost, and the plan is read again only after a while.
    ownRevisions.current.push(revision)
    try {
      await onSave({
        revision,
        follows,
        name,
        description: draft.description.trim(),
        notes: draft.notes.trim(),
        supplements_json: draft.items.filter((item) => !isBlankSupplementItem(item)),
      })
    } catch (error) {
      await showTheirs(error)
      return false
    }
    unfinished.clear()
    // What was typed during the save still counts as unsaved.
    setStored((before) => (before.plan?.id === plan?.id ? { ...before, draft } : before))
    return true
  }

  const guard: SupplementPlanGuard = {
    isDirty: () => isDirty,
    save: useOneAtATime(save),
    discard: unfinished.clear,
  }
  const rows = {
    add: () => setItems((items) => [...items, newSupplementItem()]),
    append: (item: SupplementItem) => setItems((items) => [...items, item]),
    change: (item: SupplementItem) => setItems((items) => items.map((one) => (one.id === item.id ? item : one))),
    remove: (id: string) =>
      setItems((items) => {
        const left = items.filter((item) => item.id !== id)
        return withRow(left, isList)
      }),
    move: (id: string, overId: string) =>
      setItems((items) => {
        const [from, to] = [id, overId].map((one) => items.findIndex((item) => item.id === one)) as [number, number]
        return from < 0 || to < 0 || from === to ? items : arrayMove(items, from, to)
      }),
  }
  return { draft, set, rows, guard, leftWork }
}
