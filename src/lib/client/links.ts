import type { ClientTabKey } from './tabs'

/** A client's page, open at one of its tabs. */
export const clientPath = (clientId: string, tab?: ClientTabKey) =>
  `/clients/${encodeURIComponent(clientId)}${tab ? `?tab=${tab}` : ''}`
