/*
 * Remembers which widgets a person's dashboard shows: one route reads the list, the other replaces
 * it as a whole, both under the id of whoever is signed in.
 */
import { z } from 'zod'
import { signedIn } from '../../access'
import { route } from '../../app'
import { collection, type Row } from '../../store'

/** The widgets of one person's dashboard, whatever organisation they look at; has the person's id. */
interface LayoutRow extends Row {
  widgets: { type: string; size: string }[]
}

const layouts = collection<LayoutRow>('dashboard_layouts', { label: 'Dashboard' })

const widgets = z.array(z.object({ type: z.string().max(40), size: z.string().max(10) })).max(100)

// Null says that nothing was ever saved; a saved empty list comes back empty.
route('GET', '/dashboard/layout', (call) => ({
  widgets: call.store.get(layouts, signedIn(call).id)?.widgets ?? null,
}))

route('PUT', '/dashboard/layout', 'self', (call) => {
  const changed = z.object({ widgets }).parse(call.body)
  call.store.put(layouts, { id: signedIn(call).id, ...changed })
  return changed
})
