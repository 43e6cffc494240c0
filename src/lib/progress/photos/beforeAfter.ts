import type { PanOffset } from './alignment'
import type { ProgressPhoto } from './photoSets'

/** What a comparison shows on one side. */
export interface CompareSideData {
  /** Empty without a day. */
  dateLabel: string
  phaseText?: string
  weightText?: string
  /** By pose. */
  photos: ReadonlyMap<string, ProgressPhoto>
  offset: PanOffset
}

export const BEFORE_AFTER_RATIOS = ['1:1', '4:5', '9:16'] as const
export type BeforeAfterRatio = (typeof BEFORE_AFTER_RATIOS)[number]
export const BEFORE_AFTER_WIDTH = 1080

/** The texts around the photos. */
export interface ShownTexts {
  date: boolean
  phase: boolean
  weight: boolean
  diff: boolean
}

export function exportHeightForRatio(ratio: BeforeAfterRatio): number {
  const [width, height] = ratio.split(':').map(Number) as [number, number]
  return Math.round((BEFORE_AFTER_WIDTH * height) / width)
}

const MARGIN = 56
const GAP = 14
const HEADER = 70
const CAPTIONS = 118
/** From the last row to the captions. */
const ABOVE_CAPTIONS = 22
/** On narrower photos the tags shrink, or they would cover faces. */
const ROOM_FOR_TAG = 330

const WIDEST_COLUMN = (BEFORE_AFTER_WIDTH - 2 * MARGIN - GAP) / 2

/** The middles of the texts below the two photos. They move apart where a text is wider than the photos above. */
export function captionColumns(cellWidth: number, widestText: number) {
  const width = Math.min(WIDEST_COLUMN, Math.max(cellWidth, widestText))
  const apart = (width + GAP) / 2
  return { width, middles: [BEFORE_AFTER_WIDTH / 2 - apart, BEFORE_AFTER_WIDTH / 2 + apart] as const }
}

/** Where everything stands in an image with so many poses below each other, in pixels. */
export function beforeAfterLayout(ratio: BeforeAfterRatio, poses: number, show: ShownTexts, changeText?: string) {
  const height = exportHeightForRatio(ratio)
  const rows = Math.max(1, poses)
  const gaps = (rows - 1) * GAP
  const hasPill = show.diff && Boolean(changeText)
  const footer = hasPill ? 90 : 30
  const captions = show.date || show.phase || show.weight ? CAPTIONS : 0

  const roomForRow = (height - 2 * MARGIN - HEADER - footer - captions - gaps) / rows
  const cellWidth = Math.min((roomForRow * 3) / 4, WIDEST_COLUMN)
  const cellHeight = (cellWidth * 4) / 3
  const left = (BEFORE_AFTER_WIDTH - 2 * cellWidth - GAP) / 2

  const block = HEADER + rows * cellHeight + gaps + ABOVE_CAPTIONS + captions
  const top = Math.max(MARGIN, (height - footer - MARGIN - block) / 2 + MARGIN / 2)
  const rowTops = Array.from({ length: rows }, (_, row) => top + HEADER + row * (cellHeight + GAP))
  return {
    width: BEFORE_AFTER_WIDTH,
    height,
    cellWidth,
    cellHeight,
    top,
    rowTops,
    /** Left edges of the earlier and the later photo. */
    columns: [left, left + cellWidth + GAP] as const,
    tagScale: Math.min(1, cellWidth / ROOM_FOR_TAG),
    captionsTop: captions ? rowTops.at(-1)! + cellHeight + ABOVE_CAPTIONS : null,
    pill: hasPill ? { top: height - MARGIN - 62, height: 58, baseline: height - MARGIN - 21 } : null,
  }
}

/** The name of an image of one pose, or of all without one. */
export function beforeAfterFileName(pose: string | null, ratio: BeforeAfterRatio): string {
  const slug =
    pose === null
      ? 'all-poses'
      : pose
          .toLowerCase()
          .replace(/[^a-z0-9]+/g, '-')
          .replace(/^-|-$/g, '')
  return `before-after_${slug}_${ratio.replace(':', 'x')}.png`
}
