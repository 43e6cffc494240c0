import { path } from '@/lib/core/request'

/**
 * The client's Training Center, opened at a training block when one is given. Every link opens it anew: the time makes
 * two links to the same place differ.
 */
export function trainingCenterLink(clientId: string, blockId?: string | null): string {
  const query = new URLSearchParams({ tab: 'progress', view: 'training', t: String(Date.now()) })
  if (blockId) query.set('block', blockId)
  return `${path`/clients/${clientId}`}?${query}`
}
