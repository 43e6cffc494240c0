const SHOWN_WITHOUT_PINS = 3

/** How many more "Load more" reveals. */
export const MORE_NOTES = 5

/**
 * What a list of notes shows at first, and after so many more were asked for: all pinned ones, or the first three where
 * none is pinned.
 */
export function pinnedFirst<T extends { pinned?: boolean }>(
  items: T[],
  revealed: number,
): { shown: T[]; left: number } {
  const pinned = items.filter((item) => item.pinned)
  const others = items.filter((item) => !item.pinned)
  const head = pinned.length > 0 ? pinned : others.slice(0, SHOWN_WITHOUT_PINS)
  const rest = pinned.length > 0 ? others : others.slice(SHOWN_WITHOUT_PINS)
  return { shown: [...head, ...rest.slice(0, revealed)], left: Math.max(rest.length - revealed, 0) }
}

/** The first line of a text that says something. */
export const firstTextLine = (text: string | null | undefined): string =>
  (text ?? '')
    .split('\n')
    .map((line) => line.trim())
    .find(Boolean) ?? ''
