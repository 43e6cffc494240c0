/** How many portrait tiles stand side by side on a card of the board; a page holds two rows. */
const TILES_PER_ROW = { S: 3, M: 6, L: 9 } as const
export type TileSize = keyof typeof TILES_PER_ROW

/** On a phone every card is as narrow as a small one. */
export const tilesPerRow = (size: TileSize, isPhone: boolean) => TILES_PER_ROW[isPhone ? 'S' : size]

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

/** Between the photos of the large view, and the height of what stands above them. */
export const PHOTO_GAP_PX = 10
export const PHOTOS_HEADER_PX = 44

/** Narrower and lower than this, photos in one window would be too small: the view scrolls. */
const COMPACT_WIDTH = 520
const LOWEST_ROW = 180

/** All photos of a day in the room of the large view. `widest` is their largest ratio of width to height. */
export function photoGrid(width: number, height: number, count: number, widest = 3 / 4) {
  const columns = Math.max(1, Math.min(count, width >= 900 ? 4 : width >= 300 ? 2 : 1))
  const rows = Math.ceil(count / columns)
  const columnWidth = (width - PHOTO_GAP_PX * (columns - 1)) / columns
  let rowHeight = Math.min((height - PHOTO_GAP_PX * (rows - 1)) / rows, (columnWidth * 4) / 3)
  const compact = width < COMPACT_WIDTH && rowHeight < LOWEST_ROW
  if (compact) rowHeight = Math.min((columnWidth * 4) / 3, COMPACT_WIDTH)
  return {
    columns,
    rows,
    compact,
    cellWidth: Math.max(1, Math.floor(Math.min(columnWidth, rowHeight * Math.max(widest, 3 / 4)))),
    rowHeight: Math.max(1, Math.floor(rowHeight)),
  }
}
