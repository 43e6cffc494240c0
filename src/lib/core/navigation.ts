/** The one table behind the rail, the phone's tab bar and the command palette. Icons are names: `NavIcon` renders them. */
export type NavIconName =
  | 'dashboard'
  | 'clients'
  | 'inbox'
  | 'check-ins'
  | 'groups'
  | 'training'
  | 'program'
  | 'workout'
  | 'section'
  | 'cardio'
  | 'exercise'
  | 'nutrition'
  | 'meal-plan'
  | 'recipe'
  | 'food'
  | 'supplement'
  | 'business'
  | 'leads'
  | 'payments'
  | 'stats'
  | 'marketing'
  | 'planner'
  | 'ideas'
  | 'brand'
  | 'referral'
  | 'tools'
  | 'forms'
  | 'content'
  | 'import'
  | 'automations'
  | 'products'
  | 'calendar'
  | 'admin'
  | 'accounts'
  | 'ai'
  | 'compliance'
  | 'audit'
  | 'system'
  | 'library'
  | 'settings'
  | 'wizard'
  | 'message'
  | 'add-client'

export interface NavPage {
  label: string
  icon: NavIconName
  path: string
}

export interface NavLinkItem extends NavPage {
  kind: 'link'
}

/** A hub groups pages; it has no page of its own. */
export interface NavHub {
  kind: 'hub'
  label: string
  icon: NavIconName
  items: NavPage[]
}

export type NavItem = NavLinkItem | NavHub

const page = (label: string, icon: NavIconName, path: string): NavPage => ({ label, icon, path })
const link = (label: string, icon: NavIconName, path: string): NavLinkItem => ({ kind: 'link', label, icon, path })
const hub = (label: string, icon: NavIconName, items: NavPage[]): NavHub => ({ kind: 'hub', label, icon, items })

export const NAV_ITEMS: NavItem[] = [
  link('Dashboard', 'dashboard', '/'),
  link('Clients', 'clients', '/clients'),
  link('Inbox', 'inbox', '/messages'),
  link('Check-ins', 'check-ins', '/check-ins'),
  link('Groups', 'groups', '/groups'),
  hub('Workout Library', 'training', [
    page('Program Templates', 'program', '/master-programs'),
    page('Workout Templates', 'workout', '/master-workouts'),
    page('Section Templates', 'section', '/section-templates'),
    page('Cardio Templates', 'cardio', '/cardio-templates'),
    page('Exercise Library', 'exercise', '/exercise-library'),
  ]),
  hub('Nutrition Library', 'nutrition', [
    page('Meal Plan Templates', 'meal-plan', '/nutrition/meal-plan-templates'),
    page('Recipes', 'recipe', '/nutrition/meals-and-recipes'),
    page('Food Database', 'food', '/nutrition/food-database'),
    page('Supplement Templates', 'supplement', '/nutrition/supplements'),
  ]),
  hub('Business', 'business', [
    page('Leads', 'leads', '/business/leads'),
    page('Payments', 'payments', '/business/payments'),
    page('Stats', 'stats', '/business/stats'),
  ]),
  hub('Marketing', 'marketing', [
    page('Content Planner', 'planner', '/marketing/content-planner'),
    page('Ideas Bank', 'ideas', '/marketing/ideas-bank'),
    page('Brand Vault', 'brand', '/marketing/brand-vault'),
    page('Referral Program', 'referral', '/marketing/referral-program'),
  ]),
  hub('Tools', 'tools', [
    page('Client Input & Forms', 'forms', '/forms'),
    page('Content Library', 'content', '/content'),
    page('Data Import', 'import', '/data-import'),
    page('Automations', 'automations', '/automations'),
    page('Products', 'products', '/products'),
    page('Coach Calendar', 'calendar', '/coach-calendar'),
  ]),
]

export const ADMIN_NAV_HUB: NavHub = hub('Platform admin', 'admin', [
  page('Overview', 'dashboard', '/admin'),
  page('Accounts', 'accounts', '/admin/accounts'),
  page('Users', 'clients', '/admin/users'),
  page('Finance', 'payments', '/admin/finance'),
  page('AI usage', 'ai', '/admin/ai-usage'),
  page('IRS compliance', 'compliance', '/admin/compliance'),
  page('Audit log', 'audit', '/admin/audit'),
  page('System', 'system', '/admin/system'),
])

export const MUSCLEWIKI_NAV_LINK: NavLinkItem = link('MuscleWiki', 'library', '/admin/musclewiki')

const OPERATOR_NAV_ITEMS: NavItem[] = [...NAV_ITEMS, ADMIN_NAV_HUB, MUSCLEWIKI_NAV_LINK]

/** The rail's and the phone sheet's entries: the operator of the platform has a few more. */
export const navItemsFor = (isOperator: boolean) => (isOperator ? OPERATOR_NAV_ITEMS : NAV_ITEMS)

const isAtOrBelow = (path: string, currentPath: string) => currentPath === path || currentPath.startsWith(`${path}/`)

export const isNavLinkActive = (item: { path: string }, currentPath: string) =>
  item.path === '/' ? currentPath === '/' : isAtOrBelow(item.path, currentPath)

const isNavHubActive = (item: NavHub, currentPath: string) =>
  item.items.some(({ path }) => isAtOrBelow(path, currentPath))

/** Whether an entry of the navigation is lit. A page with an entry of its own lights no hub that it lies below. */
export function isNavItemLit(item: NavItem, currentPath: string) {
  if (item.kind === 'link') return isNavLinkActive(item, currentPath)
  const hasOwnEntry = OPERATOR_NAV_ITEMS.some((other) => other.kind === 'link' && isNavLinkActive(other, currentPath))
  return !hasOwnEntry && isNavHubActive(item, currentPath)
}

/** The page of a hub that the coach is on: on /admin/accounts that is "Accounts", not also "Overview". */
export function activeHubPage(item: NavHub, currentPath: string): NavPage | undefined {
  if (!isNavItemLit(item, currentPath)) return undefined
  const matching = item.items.filter(({ path }) => isAtOrBelow(path, currentPath))
  return matching.sort((a, b) => b.path.length - a.path.length)[0]
}

export const TAB_BAR_PATHS = ['/', '/clients', '/messages', '/check-ins']

export const TAB_BAR_ITEMS: NavLinkItem[] = TAB_BAR_PATHS.flatMap((path) =>
  NAV_ITEMS.filter((item): item is NavLinkItem => item.kind === 'link' && item.path === path),
)

/** Editors need the whole phone screen. */
export const TAB_BAR_HIDDEN_ROUTES = [
  /^\/workout\//,
  /^\/program\/(new|edit\/)/,
  /^\/section-template\//,
  /^\/forms\/[^/]+\/builder$/,
  /^\/nutrition\/plan\//,
  /^\/cardio-templates\/(new|edit)/,
]

export const isTrainingBuilderRoute = (path: string) => /^\/(workout|program|section-template)\//.test(path)
export const isFormBuilderRoute = (path: string) => /^\/forms\/[^/]+\/builder$/.test(path)

/** The tabs of a client's page that hold an editor. */
export const isRoomyClientTab = (path: string, search: string) =>
  /^\/clients\/[^/]+$/.test(path) && ['training', 'nutrition'].includes(new URLSearchParams(search).get('tab') ?? '')

/** An open thread of the messages page also takes the whole phone screen. */
export const isMessageThreadOpen = (path: string, search: string) =>
  path === '/messages' && new URLSearchParams(search).has('c')

export const isTabBarHiddenRoute = (path: string, search: string) =>
  isMessageThreadOpen(path, search) || TAB_BAR_HIDDEN_ROUTES.some((pattern) => pattern.test(path))

/** Pixels. The shell and pages with panels of their own beside the rail use the same numbers. */
export const RAIL_GEOMETRY = {
  railWidth: 212,
  collapsedRailWidth: 64,
  panelWidth: 240,
  edgeMargin: 12,
  railPanelGap: 8,
  contentGap: 12,
}

export const railWidth = (collapsed: boolean) =>
  collapsed ? RAIL_GEOMETRY.collapsedRailWidth : RAIL_GEOMETRY.railWidth
