/*
 * Keeps the questions of one record as an editable list and reconciles it with each newly read
 * record while rendering. Edits replace the list and mark it dirty, unless the person lacks the
 * right or nothing changed. The lists to show are derived from that same state. Saving takes two
 * calls in order: `buildPayload` remembers the list it was made from, and `markSaved` clears the
 * dirty mark only if that list is still the current one.
 */
import { useMemo, useRef, useState } from 'react'
import { useRefusal, useViewOnly } from '@/hooks/core/useViewOnly'
import { changesSince } from '@/lib/base/objects'
import { refreshedList } from '@/lib/base/refreshedValues'
import { isSameValue } from '@/lib/base/sameValue'
import {
  buildColumnOrder,
  buildDailyLogItems,
  type DailyLogItem,
  type DailyLogTemplate,
  dailyLogHabits,
  dailyLogMetricFields,
  isSleepAutoComputed,
  NO_KEYS,
  SLEEP_KEY,
} from '@/lib/daily-data/dailyLog'
import {
  addOwnMetric,
  addQuestion,
  changeQuestion,
  type DailyLogItemChanges,
  removeQuestion,
  reorderQuestions,
  toggleQuestion,
} from '@/lib/daily-data/dailyLogEditing'

type Questions = Partial<Pick<DailyLogTemplate, 'fields_json' | 'habits_json'>>
type EditedRecord = Questions & { id: string }

interface Editing {
  items: DailyLogItem[]
  isDirty: boolean
  /** What the list was made of; undefined before anything has loaded. */
  record: EditedRecord | null | undefined
}

/** What it takes to save them. */
const RIGHTS = { template: 'coach', client: 'can_manage_clients' } as const

interface LoadOptions {
  dropLegacy?: boolean
  dirty?: boolean
}

/**
 * The questions of a client's daily log or of a template while a coach edits them. `record` is null for a client
 * without one; it is read once `ready`. What was edited goes over what is read again.
 */
export function useDailyLogFieldEditor(
  record: EditedRecord | null | undefined,
  ready: boolean,
  mode: 'template' | 'client' = 'template',
  libraryKeys: ReadonlySet<string> = NO_KEYS,
) {
  const [editing, setEditing] = useState<Editing>({ items: [], isDirty: false, record: undefined })
  const { items, isDirty } = editing
  // A null record counts as loaded: the client simply has no log yet.
  const initialized = editing.record !== undefined

  const current = record ?? null
  // State is set during rendering here, so the condition has to turn false on the next pass; both
  // branches store `current` for that. Records are compared by identity, so a caller that makes a
  // new object on each render would never let it settle.
  if (ready && current !== editing.record) {
    const fresh = buildDailyLogItems(current, { libraryKeys })
    // A client's first log may come from somebody else.
    const isSameRecord = editing.record === null || current?.id === editing.record?.id
    // Going from null to a first record counts as the same record, so questions chosen before it
    // existed are kept. With another id, no record or no edits, the fresh list simply replaces the
    // old one.
    if (current && isSameRecord && isDirty) {
      // A three-way merge by key needs the list as the old record had it, to tell what the coach
      // changed from what was changed elsewhere.
      const before = buildDailyLogItems(editing.record, { libraryKeys })
      const merged = refreshedList(items, before, fresh, ({ key }) => key)
      // An equal result keeps the old array, because `markSaved` compares by identity. Otherwise a
      // refetch during a save would make the saved list look edited.
      setEditing({ ...editing, items: isSameValue(merged, items) ? items : merged, record: current })
    } else setEditing({ items: fresh, isDirty: false, record: current })
  }

  const right = RIGHTS[mode]
  const canEdit = useViewOnly(right) === null
  const refuses = useRefusal(right)
  const operations = useMemo(() => {
    const edit = (change: (items: DailyLogItem[]) => DailyLogItem[]) =>
      refuses() ||
      setEditing((last) => {
        // An operation that hands back the same array changed nothing, so the state stays as it is
        // and the list isn't marked dirty.
        const changed = change(last.items)
        return changed === last.items ? last : { ...last, items: changed, isDirty: true }
      })
    return {
      /** Takes a list as it is, or makes one of a record. */
      load: (from: Questions | DailyLogItem[], { dropLegacy = false, dirty = true }: LoadOptions = {}) => {
        // Loading with `dirty: false` isn't an edit and needs no right.
        if (dirty && refuses()) return
        const loaded = Array.isArray(from) ? from : buildDailyLogItems(from, { libraryKeys, dropLegacy })
        // `record` is left alone: the payload is still compared with what is stored, not with what
        // was loaded here.
        setEditing((last) => ({ ...last, items: loaded, isDirty: dirty }))
      },
      addItem: (item: DailyLogItem) => edit((all) => addQuestion(all, item)),
      toggle: (key: string) => edit((all) => toggleQuestion(all, key)),
      updateItem: (key: string, changes: DailyLogItemChanges) => edit((all) => changeQuestion(all, key, changes)),
      removeItem: (key: string) => edit((all) => removeQuestion(all, key)),
      addCustom: (item: DailyLogItem) => edit((all) => addOwnMetric(all, item)),
      reorder: (keys: string[]) => edit((all) => reorderQuestions(all, keys)),
      setIsDirty: (dirty: boolean) => setEditing((last) => ({ ...last, isDirty: dirty })),
    }
  }, [libraryKeys, refuses])

  const shown = useMemo(() => {
    const sleepAuto = isSleepAutoComputed(items)
    // Legacy questions show up for a client but not in a template.
    const enabledItems = items.filter((item) => item.enabled && (mode === 'client' || !item.legacy))
    // Sleep that is computed automatically isn't asked. With sleep and steps enabled,
    // `enabledItems` has both, while `askedItems` and the count have steps only.
    const askedItems = enabledItems.filter((item) => !item.legacy && !(sleepAuto && item.key === SLEEP_KEY))
    const legacyItems = enabledItems.filter((item) => item.legacy)
    return {
      sleepAuto,
      enabledItems,
      askedItems,
      legacyItems,
      questionCount: askedItems.length + legacyItems.length,
    }
  }, [items, mode])

  const built = useRef<DailyLogItem[]>(null)
  /** What to save. */
  function buildPayload() {
    // Has to be the very array the payload is made of, since `markSaved` recognises it by
    // identity.
    built.current = items
    return changesSince(editing.record, {
      fields_json: dailyLogMetricFields(items),
      habits_json: dailyLogHabits(items),
      columns_json: buildColumnOrder(items),
    })
  }
  /** The last payload is saved. What was edited since then is not. */
  const markSaved = () => setEditing((last) => (last.items === built.current ? { ...last, isDirty: false } : last))

  return { right, canEdit, refuses, items, isDirty, initialized, ...shown, ...operations, buildPayload, markSaved }
}

export type DailyLogFieldEditor = ReturnType<typeof useDailyLogFieldEditor>
