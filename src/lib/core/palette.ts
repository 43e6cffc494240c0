/*
 * Builds the fixed list that the command palette searches, and picks clients for what is typed.
 * Actions come first, then the pages of the navigation, then the extra pages; the list is put
 * together once, when the module loads. Clients are filtered separately at each call.
 */
import { matchesSearch } from '@/lib/base/search'
import { NAV_ITEMS, type NavIconName, type NavPage } from './navigation'
import { PAGE_SEARCH_ALIASES, PALETTE_ACTIONS } from './paletteTable'

export interface PaletteItem {
  /**
   * Pages use "page:" and their path, such as "page:/clients". The id takes part in the search.
   */
  id: string
  label: string
  group: 'actions' | 'pages'
  icon: NavIconName
  keywords: string[]
  /** Where choosing it leads, query included. */
  path: string
  hint?: string
}

/** Pages without an entry in the rail. */
export const PALETTE_EXTRA_PAGES: NavPage[] = [
  { label: 'Settings', icon: 'settings', path: '/settings' },
  { label: 'Client Calendar', icon: 'calendar', path: '/calendar' },
  { label: 'Programs', icon: 'program', path: '/programs' },
  { label: 'Setup Wizard', icon: 'wizard', path: '/setup-wizard' },
]

/**
 * A page inside a hub gets the hub's label as its hint; a page of its own gets none.
 */
export const buildPalettePageItems = (): PaletteItem[] => [
  ...NAV_ITEMS.flatMap((item) =>
    item.kind === 'hub' ? item.items.map((page) => pageItem(page, item.label)) : [pageItem(item)],
  ),
  ...PALETTE_EXTRA_PAGES.map((page) => pageItem(page)),
]

const pageItem = ({ label, icon, path }: NavPage, hint?: string): PaletteItem => ({
  id: `page:${path}`,
  label,
  group: 'pages',
  icon,
  keywords: PAGE_SEARCH_ALIASES[path] ?? [],
  path,
  hint,
})

/**
 * Has to stay below pageItem, which is a constant and can't be called before its line has run.
 */
export const PALETTE_ITEMS: PaletteItem[] = [
  ...PALETTE_ACTIONS.map((action) => ({ ...action, group: 'actions' as const })),
  ...buildPalettePageItems(),
]

export const PALETTE_CLIENT_LIMIT = 8

interface FoundClient {
  id: string
  full_name: string
  status?: string | null
}

/** Clients are offered from the second letter on: one letter would list half of them. */
export function findPaletteClients<T extends FoundClient>(clients: T[], search: string): T[] {
  if (search.trim().length < 2) return []
  // The limit comes last, so archived clients take up no place.
  return clients
    .filter((client) => client.status !== 'archived' && matchesSearch(search, client.full_name))
    .slice(0, PALETTE_CLIENT_LIMIT)
}
