import { useElementSize } from '@/hooks/screen/useElementSize'
import { tileGrid } from '@/lib/progress/photos/tiles'

/** Sizes the portrait tiles of the element that gets `areaRef`, `perRow` of them in each of two rows. */
export function useTileGrid(perRow: number, fitWidth = false) {
  const [areaRef, { width, height }] = useElementSize()
  return { areaRef, ...tileGrid(width, height, perRow, fitWidth) }
}
