import { queryClient } from '@/lib/core/cache'
import { targetsChanged } from '@/lib/training-log/cache'
import { orgSettingsKey } from './shell/cache'

/** The organisation's settings changed; they also feed every client's targets. */
export function orgSettingsChanged(orgId: string) {
  return Promise.all([queryClient.invalidateQueries({ queryKey: orgSettingsKey(orgId) }), targetsChanged()])
}
