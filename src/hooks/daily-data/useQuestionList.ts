/*
 * Runs the question list: which cards, settings and highlight are showing, and what a coach's
 * actions do to the log and the library. Changes to the log go through `builder` and wait for its
 * save, while library changes are requests of their own. Rows get actions that stay the same
 * between renders and look up the newest functions in a ref. They also register their elements,
 * which `jumpTo` needs for scrolling.
 */
import { useEffect, useMemo, useRef, useState } from 'react'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import type { CoachLibrary, CoachLibraryItem } from '@/lib/daily-data/coachLibrary'
import type { DailyLogCategory, DailyLogItem } from '@/lib/daily-data/dailyLog'
import type { DailyLogItemChanges } from '@/lib/daily-data/dailyLogEditing'
import { METRIC_CATALOG } from '@/lib/daily-data/metricCatalog'
import { cardOf } from '@/lib/daily-data/questionCards'
import { ownCategoryOf } from '@/lib/daily-data/questionSettings'
import { useCreateCoachLibraryItem, useDeleteCoachLibraryItem, useSaveCoachLibraryItem } from './useCoachLibrary'
import type { DailyLogFieldEditor } from './useDailyLogFieldEditor'

interface ListState {
  open: ReadonlySet<string>
  /** The one row whose settings are open, by its card and key. */
  settings: string | null
  highlighted: string | null
}

/** A card needs a moment to unfold before its rows can be scrolled to. */
const UNFOLD_MS = 120
/**
 * Counted from the jump, not from the scroll: the mark stays for another 1680 ms after scrolling
 * starts at 120 ms.
 */
const HIGHLIGHT_MS = 1800

interface QuestionListOptions {
  builder: DailyLogFieldEditor
  library?: CoachLibrary
  orgId?: string
}

/** The library knows no category for these. */
const libraryCategory = (category: DailyLogCategory) => {
  const own = ownCategoryOf(category)
  return own === 'custom' ? null : own
}

/** What a coach does in the question list. Changes to the library are written at once, whatever happens to the log. */
export function useQuestionList({ builder, library, orgId }: QuestionListOptions) {
  const [view, setView] = useState<ListState>({
    open: new Set([METRIC_CATALOG[0]!.key]),
    settings: null,
    highlighted: null,
  })
  const setCardOpen = (card: string, open: boolean) =>
    setView((last) => {
      // A copy, because changing the set in place would alter the previous state and leave its
      // identity the same.
      const cards = new Set(last.open)
      if (open) cards.add(card)
      else cards.delete(card)
      return { ...last, open: cards }
    })

  const createItem = useCreateCoachLibraryItem('Could not add it to your library')
  const saveItem = useSaveCoachLibraryItem('Could not change it in your library')
  const renameItem = useSaveCoachLibraryItem('Could not rename it')
  const deleteItem = useDeleteCoachLibraryItem('Not deleted')
  const deletion = useDialog<DailyLogItem>()

  // Empty without a library, so no key counts as being in it and `update` writes to the log only.
  const libraryItems: CoachLibraryItem[] = library ? [...library.mine, ...library.shared] : []
  const isInLibrary = (key: string) => libraryItems.some((item) => item.key === key)
  const isListed = (key: string) => builder.items.some((item) => item.key === key)

  const rows = useRef(new Map<string, HTMLElement>())
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])
  // Stops pending scrolls and highlight changes when the list is unmounted.
  useEffect(() => () => timers.current.forEach(clearTimeout), [])

  function toggle(item: DailyLogItem) {
    if (isListed(item.key)) builder.toggle(item.key)
    else builder.addItem(item)
  }

  function update(key: string, changes: DailyLogItemChanges, isTyping = false) {
    // `updateItem` checks the right itself, but the library request below doesn't pass through the
    // builder and needs this check.
    if (builder.refuses()) return
    builder.updateItem(key, changes)
    const { category, config } = changes
    // Only a category or options go on to the library; a new label, for one, stays in the log.
    // While someone is typing nothing is sent, or each keystroke would be a request.
    if (isTyping || !orgId || !isInLibrary(key) || !(category || config?.options)) return
    saveItem.mutate({
      key,
      org_id: orgId,
      ...(category && { category: libraryCategory(category) }),
      ...(config?.options && { options: config.options }),
    })
  }

  function rename(key: string, name: string) {
    if (!orgId || builder.refuses()) return
    // The name the coach had in view goes along as `was`; it is undefined for a key that isn't in
    // the library.
    const seen = libraryItems.find((item) => item.key === key)?.name
    renameItem.mutate(
      { key, org_id: orgId, name, was: { name: seen } },
      {
        onSuccess: () => {
          // The log's label follows only once the library has taken the new name, so a failed
          // rename leaves the log as it was.
          if (isListed(key)) latest.current.relabel(key, name)
          toast.success(`Renamed to "${name}"`)
        },
      },
    )
  }

  function deleteFromLibrary(item: DailyLogItem) {
    if (!orgId || builder.refuses()) return
    // A question that is on blocks its deletion. One that is listed but off may go, and
    // `confirmDeletion` then takes it out of the log as well.
    if (builder.items.some(({ key, enabled }) => key === item.key && enabled)) {
      toast.error('Turn it off here first', {
        description: `"${item.label}" is on in this daily log. Turn it off and save, then delete it.`,
      })
    } else deletion.show(item)
  }

  async function confirmDeletion() {
    const item = deletion.subject
    if (!item || !orgId) return
    // A failed request throws here, so the question stays in the log and no success is announced.
    await deleteItem.mutateAsync({ key: item.key, org_id: orgId })
    if (isListed(item.key)) builder.removeItem(item.key)
    toast.success(`"${item.label}" deleted from your library`)
  }

  async function addMetric(item: DailyLogItem) {
    // Without a library or organisation the metric lives in this log alone, and its own category's
    // card opens instead of the library card.
    if (!library || !orgId) {
      builder.addCustom(item)
      setCardOpen(item.category, true)
      return
    }
    const { label, input_type, unit, config, category } = item
    // The library takes blood pressure as a number, while the log keeps the item's own type. A
    // scale without limits is stored as 1 to 10.
    const { key } = await createItem.mutateAsync({
      org_id: orgId,
      kind: 'metric',
      name: label,
      input_type: input_type === 'blood_pressure' ? 'number' : input_type,
      ...(unit && { unit }),
      ...(input_type === 'scale' && { min: config.min ?? 1, max: config.max ?? 10 }),
      category: libraryCategory(category),
      ...(input_type === 'select' && config.options?.length && { options: config.options }),
    })
    // The key from the library replaces the draft's, since the shared key is what links the
    // question to its library entry later.
    builder.addCustom({ ...item, key })
    setCardOpen('library', true)
    toast.success(`"${label}" is in your library`, { description: 'You can turn it on for any client or template.' })
  }

  function jumpTo(key: string) {
    const item = builder.items.find((one) => one.key === key)
    if (!item) return
    // The library's keys help decide the card, so they are collected anew for each jump.
    const card = cardOf(item, new Set(libraryItems.map((one) => one.key)))
    setCardOpen(card, true)
    // Settings stay open only if they belong to the row that is jumped to.
    setView((last) => ({
      ...last,
      settings: last.settings === `${card} ${key}` ? last.settings : null,
      highlighted: key,
    }))
    // The row is looked up when the timer fires, because it may not exist until its card has
    // unfolded. The second timer checks the key: after a jump to A and one to B a second later,
    // A's timer at 1.8 s leaves B's highlight alone, which ends at 2.8 s.
    timers.current.push(
      setTimeout(
        () => rows.current.get(`${card} ${key}`)?.scrollIntoView({ behavior: 'smooth', block: 'center' }),
        UNFOLD_MS,
      ),
      setTimeout(
        () => setView((last) => (last.highlighted === key ? { ...last, highlighted: null } : last)),
        HIGHLIGHT_MS,
      ),
    )
  }

  // These functions close over the current render's builder and library. Through the ref, the
  // lasting `actions` reach the newest ones.
  const latest = useLatest({
    toggle,
    update,
    rename,
    deleteFromLibrary,
    jumpTo,
    remove: builder.removeItem,
    relabel: (key: string, label: string) => builder.updateItem(key, { label }),
  })

  /** The same between renders, so that a row is drawn again only when it changes itself. */
  const actions = useMemo(
    () => ({
      toggle: (item: DailyLogItem) => latest.current.toggle(item),
      update: (key: string, changes: DailyLogItemChanges, isTyping?: boolean) =>
        latest.current.update(key, changes, isTyping),
      rename: (key: string, name: string) => latest.current.rename(key, name),
      remove: (key: string) => latest.current.remove(key),
      deleteFromLibrary: (item: DailyLogItem) => latest.current.deleteFromLibrary(item),
      // There is one slot for open settings: choosing another row replaces it, choosing the same
      // row closes it. The card is part of the name, so the same key under two cards stays
      // distinct.
      toggleSettings: (card: string, key: string) =>
        setView((last) => ({ ...last, settings: last.settings === `${card} ${key}` ? null : `${card} ${key}` })),
      // Made for a ref callback: null means the row is gone, and its entry is dropped so that no
      // detached element is scrolled to.
      placeRow: (card: string, key: string, element: HTMLElement | null) => {
        if (element) rows.current.set(`${card} ${key}`, element)
        else rows.current.delete(`${card} ${key}`)
      },
    }),
    [latest],
  )

  return {
    view,
    setCardOpen,
    actions,
    addMetric,
    jumpTo: useMemo(() => (key: string) => latest.current.jumpTo(key), [latest]),
    deletion: { dialog: deletion, confirm: confirmDeletion },
  }
}

export type QuestionActions = ReturnType<typeof useQuestionList>['actions']
