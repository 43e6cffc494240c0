import type { GlancePart } from '@/lib/progress/glance/settings'
import { forAllClients, hiddenParts, hiding, normalizeProgressLayout } from '@/lib/progress/layout'
import { seesClient } from '../access'
import { clients, memberships } from '../accounts'
import { defaultLayouts, progressLayouts } from '../rooms/progress/layouts'
import type { Store } from '../store'

/**
 * A coach's default board could hide parts of the week from every client who follows it. It no longer does: each of them
 * gets a board of their own that goes on hiding them. It named one client's questions for the others, too: they are left
 * with those that they are asked.
 */
export function keepPartsHidden(store: Store) {
  const hiddenFrom = new Map<string, Set<GlancePart>>()
  for (const { id: user_id, widgets } of store.list(defaultLayouts)) {
    const layout = normalizeProgressLayout(widgets)
    const hidden = hiddenParts(layout) ?? []
    const usual = forAllClients(layout)
    store.update(defaultLayouts, user_id, { widgets: usual })
    if (hidden.length === 0) continue
    for (const member of store.list(memberships, { user_id })) {
      for (const { id, org_id } of store.list(clients, { org_id: member.org_id })) {
        if (!seesClient(member, { id })) continue
        const known = hiddenFrom.get(id)
        if (!known && store.get(progressLayouts, id)) continue
        const parts = new Set([...(known ?? []), ...hidden])
        hiddenFrom.set(id, parts)
        const hides = [...parts]
        store.put(progressLayouts, { id, client_id: id, org_id, widgets: hiding(usual, hides), hides })
      }
    }
  }
}
