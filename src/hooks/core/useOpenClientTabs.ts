import { useMemo, useSyncExternalStore } from 'react'
import { readStoredJson, store } from '@/lib/core/browserStorage'
import { useAuth } from './useAuth'
import { useOrgId } from './useOrgId'

export interface OpenClient {
  id: string
  name: string
}

/** As many as the rail can show without pushing its menu away. */
const MOST_TABS = 5

/**
 * The clients that the coach has at hand, listed in the rail. They belong to this browser tab, this person and this
 * organisation, and last until the tab is closed. A new one takes the place of the one opened longest ago.
 */
export function useOpenClientTabs() {
  const userId = useAuth().user?.id
  const orgId = useOrgId()
  const key = `open-clients:${userId}:${orgId}`
  const openClients = useSyncExternalStore(subscribe, () => tabsUnder(key))

  const actions = useMemo(
    () => ({
      addClient: (id: string, name: string) => write(key, withClient(tabsUnder(key), { id, name })),
      removeClient: (id: string) =>
        write(
          key,
          tabsUnder(key).filter((client) => client.id !== id),
        ),
    }),
    [key],
  )
  return { openClients, ...actions }
}

/** A client who is open already keeps the place, with the name as it is now. */
function withClient(clients: OpenClient[], added: OpenClient): OpenClient[] {
  const known = clients.find((client) => client.id === added.id)
  if (known?.name === added.name) return clients
  if (known) return clients.map((client) => (client === known ? added : client))
  return [...clients, added].slice(-MOST_TABS)
}

const NONE: OpenClient[] = []
const tabs = new Map<string, OpenClient[]>()
const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

function tabsUnder(key: string): OpenClient[] {
  const known = tabs.get(key)
  if (known) return known
  const stored = readTabs(key)
  tabs.set(key, stored)
  return stored
}

function readTabs(key: string): OpenClient[] {
  const stored = readStoredJson<OpenClient[]>(key, 'sessionStorage')
  return Array.isArray(stored) ? stored : NONE
}

function write(key: string, clients: OpenClient[]) {
  if (clients === tabs.get(key)) return
  tabs.set(key, clients)
  store(key, JSON.stringify(clients), 'sessionStorage')
  for (const listener of listeners) listener()
}
