/*
 * Sorts the questions that can be asked into cards: one for each catalogue category, then the
 * library, custom metrics, habits and the older setup. Items are matched by key, so a question the
 * caller already holds is shown as it stands there, and others from the library are converted. The
 * lookup at the end names the library for each library key, though the question may stand in its
 * category's card too.
 */
import type { CoachLibrary } from './coachLibrary'
import { type DailyLogItem, libraryItemToDailyLogItem } from './dailyLog'
import { METRIC_CATALOG, metricCategoryLabels } from './metricCatalog'

/** A card of the question list. */
export interface QuestionCard {
  key: string
  label: string
  hint?: string
  items: DailyLogItem[]
}

interface Listed {
  items: DailyLogItem[]
  legacyItems: DailyLogItem[]
  library?: CoachLibrary
  mode: 'client' | 'template'
}

/**
 * The index runs on through all categories, which gives one order for the whole catalogue.
 */
const places = new Map(METRIC_CATALOG.flatMap(({ metrics }) => metrics).map((metric, index) => [metric.key, index]))
/**
 * Keys outside the catalogue share the place after its last one, so among themselves only the name
 * decides.
 */
const placeOf = (item: DailyLogItem) => places.get(item.key) ?? places.size

/** Built-in questions in their order, then the others by name. */
const inOrder = (items: DailyLogItem[]) =>
  items.toSorted((a, b) => placeOf(a) - placeOf(b) || (places.has(a.key) ? 0 : a.label.localeCompare(b.label)))

/** Everything that can be asked, by kind. A library metric also stands in the card of its category. */
export function questionCards({ items, legacyItems, library, mode }: Listed): QuestionCard[] {
  // Own items come before shared ones. Without a library the list is empty, its card drops out and
  // nothing is held back from the other cards.
  const libraryItems = library ? [...library.mine, ...library.shared] : []
  const libraryKeys = new Set(libraryItems.map((item) => item.key))
  const known = new Map(items.map((item) => [item.key, item]))
  const ofCategory = (category: string) => inOrder(items.filter((item) => item.category === category))
  // Used for the custom and habits cards only: a library item there would otherwise show twice,
  // while catalogue categories keep theirs.
  const outsideLibrary = (item: DailyLogItem) => !libraryKeys.has(item.key)

  const cards: QuestionCard[] = [
    ...METRIC_CATALOG.map(({ key, label }) => ({ key, label, items: ofCategory(key) })),
    {
      key: 'library',
      label: 'Your library',
      hint: 'Your own metrics and habits, and the shared habits. One item is one column in every client and template.',
      items: libraryItems.map((item) => known.get(item.key) ?? libraryItemToDailyLogItem(item)),
    },
    { key: 'custom', label: metricCategoryLabels.custom, items: ofCategory('custom').filter(outsideLibrary) },
    {
      key: 'habits',
      label: 'Habits',
      hint:
        mode === 'client'
          ? 'Habits come from the habits card on the Dashboard tab. Remove one here to take it off the list.'
          : undefined,
      items: ofCategory('habits').filter(outsideLibrary),
    },
    {
      key: 'legacy',
      label: 'From the older setup',
      hint: "Kept with their history. They stay at the end of the client's day; remove one to take it off.",
      items: mode === 'client' ? legacyItems : [],
    },
  ]
  // Runs last, so a template, whose legacy list is emptied above, gets no legacy card.
  return cards.filter((card) => card.items.length > 0)
}

/** The card in which a question is looked for. */
export const cardOf = (item: DailyLogItem, libraryKeys: ReadonlySet<string>) =>
  libraryKeys.has(item.key) ? 'library' : item.category
