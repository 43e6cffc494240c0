import { isPhoneLayout, usePhoneLayout } from '@/hooks/layout'
import { RAIL_GEOMETRY, railWidth } from '@/lib/core/navigation'

/** How far the page stands from the window's left edge: the rail and the space around it. */
export function railContentInset(collapsed: boolean) {
  if (isPhoneLayout()) return 0
  return RAIL_GEOMETRY.edgeMargin + railWidth(collapsed) + RAIL_GEOMETRY.contentGap
}

/** The same for pages that place panels of their own beside the rail. A hook: it follows the layout. */
export function contentOffset(collapsed: boolean) {
  // biome-ignore lint/correctness/useHookAtTopLevel: other rooms know this hook by its plain name.
  usePhoneLayout()
  return railContentInset(collapsed)
}
