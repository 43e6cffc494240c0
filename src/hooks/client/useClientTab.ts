import { useEffect, useEffectEvent, useState } from 'react'
import { useSearchParams } from 'react-router'
import { type DirtyGuard, type DirtyGuards, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { type ClientTabKey, normalizeClientTab } from '@/lib/client/tabs'

/**
 * The open tab of a client's page. The URL names the first one, and so does every later link: its `t` tells two
 * links to the same tab apart. Clicks leave the URL alone. Unsaved changes in a tab are asked about before it goes.
 */
export function useClientTab(guards: DirtyGuards, confirmLeave: (guard?: DirtyGuard) => Promise<boolean>) {
  const [params] = useSearchParams()
  const asked = params.get('tab')
  const [tab, setTab] = useState(() => normalizeClientTab(asked))

  async function changeTab(next: ClientTabKey) {
    if (next !== tab && (await confirmLeave(findDirtyGuard(guards)))) setTab(next)
  }

  const followLink = useEffectEvent(() => {
    if (asked) void changeTab(normalizeClientTab(asked))
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another `t` alone is another link
  useEffect(() => followLink(), [asked, params.get('t')])

  return [tab, changeTab] as const
}
