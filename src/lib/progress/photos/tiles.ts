/** How many portrait tiles stand side by side on a card of the board; a page holds two rows. */
export const TILES_PER_ROW = { S: 3, M: 6, L: 9 } as const
export type TileSize = keyof typeof TILES_PER_ROW

/** Between the tiles of a card. */
export const THUMB_GAP_PX = 8

/** The tiles of two rows of 9:16 in an area. `fitWidth` lets them fill their columns and the grid grow downwards. */
export function tileGrid(width: number, height: number, perRow: number, fitWidth = false) {
  const columnWidth = Math.floor((width - THUMB_GAP_PX * (perRow - 1)) / perRow)
  let tileH = Math.floor((height - THUMB_GAP_PX) / 2)
  let tileW = Math.floor((tileH * 9) / 16)
  if (columnWidth > 0 && (fitWidth || tileW > columnWidth)) {
    tileW = columnWidth
    tileH = Math.floor((columnWidth * 16) / 9)
  }
  return { tileW, tileH, ready: tileW > 8 && tileH > 8 }
}
