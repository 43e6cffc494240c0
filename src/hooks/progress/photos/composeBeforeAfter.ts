/*
 * Draws the before and after picture on a single canvas and hands a finished canvas over as a PNG
 * download. The layout is worked out first from the ratio, the number of poses and the texts to
 * show, and every later step takes its positions from it. All steps paint on one shared context,
 * so their order is also the stacking order: background, headings, photos with their tags,
 * captions, and last the pill with the change. Drawing is asynchronous, because a photo may first
 * have to load its mask.
 */
import { saveFile } from '@/hooks/saveFile'
import {
  type BeforeAfterRatio,
  beforeAfterLayout,
  type CompareSideData,
  captionColumns,
  type ShownTexts,
} from '@/lib/progress/photos/beforeAfter'
import { type DrawingOptions, type DrawnPhoto, drawComparePhoto, roundedRectPath } from './drawComparePhoto'
import { newCanvas } from './pixelImages'

const STYLES = {
  light: { background: '#fbf8f6', text: '#1c1412', muted: 'rgba(28,20,18,.6)' },
  dark: { background: '#161110', text: '#f6f1ef', muted: 'rgba(246,241,239,.65)' },
}
const EXPORT_ACCENT_COLOR = '#d4371f'
const BEFORE_COLOUR = 'rgba(0,0,0,.55)'
const EXPORT_FONT_STACK = '"Segoe UI", -apple-system, BlinkMacSystemFont, system-ui, Roboto, sans-serif'

export type ExportStyle = keyof typeof STYLES

export interface BeforeAfterImage {
  /**
   * Order matters: the first side goes into the first column with the BEFORE tag, the second gets
   * AFTER.
   */
  sides: readonly [CompareSideData, CompareSideData]
  photoOf: (side: CompareSideData, pose: string) => DrawnPhoto | undefined
  poses: string[]
  ratio: BeforeAfterRatio
  style: ExportStyle
  show: ShownTexts
  changeText?: string
  options: DrawingOptions
}

/** Draws the photos of these poses, one row each, with their dates and what changed between them. */
export async function composeBeforeAfter(image: BeforeAfterImage): Promise<HTMLCanvasElement> {
  const { sides, photoOf, poses, ratio, show, changeText, options } = image
  const colours = STYLES[image.style]
  const layout = beforeAfterLayout(ratio, poses.length, show, changeText)
  const { width, height, cellWidth, cellHeight, rowTops, columns, tagScale, captionsTop, pill } = layout
  const [canvas, context] = newCanvas(width, height)
  context.fillStyle = colours.background
  context.fillRect(0, 0, width, height)
  context.textAlign = 'center'
  // Leaves its font and colour set on the context, so whoever fills a shape or measures text
  // afterwards must set their own first. Text wider than the room is squeezed by the canvas, not
  // cut; the default keeps 20 pixels free at either edge for centred text.
  const write = (text: string, x: number, baseline: number, font: string, colour: string, room = width - 40) => {
    context.font = `${font} ${EXPORT_FONT_STACK}`
    context.fillStyle = colour
    context.fillText(text, x, baseline, room)
  }

  write('Progress', width / 2, 86, '700 34px', colours.text)
  write(poses.join(' · '), width / 2, 116, '400 22px', colours.muted)

  for (const [row, pose] of poses.entries()) {
    // Both photos of the row are gathered before either is drawn, since each needs the other to be
    // aligned with it. A missing one stays undefined and still gets its empty cell and tag.
    const ofPose = sides.map((side) => photoOf(side, pose))
    for (const [side, x] of columns.entries()) {
      const y = rowTops[row]!
      await drawComparePhoto(context, ofPose[side], ofPose, pose, [x, y, cellWidth, cellHeight], options)
      context.fillStyle = side === 0 ? BEFORE_COLOUR : EXPORT_ACCENT_COLOR
      const tag = (pixels: number) => pixels * tagScale
      // The text is centred at 73 because the tag starts at 14 and is 118 wide: 14 + 118 / 2. With
      // a tagScale of 0.5 the tag is 59 by 19 pixels, and its text sits 36.5 from the cell's edge.
      roundedRectPath(context, x + tag(14), y + tag(14), tag(118), tag(38), tag(19))
      context.fill()
      write(side === 0 ? 'BEFORE' : 'AFTER', x + tag(73), y + tag(40), `700 ${tag(19)}px`, 'white')
    }
  }

  if (captionsTop !== null) {
    const captions = sides.map((side) => captionLines(side, show))
    // Text is measured in the very font it is written in later, as measureText goes by the
    // context's current font.
    const widths = captions.flat().map(({ text, font }) => {
      context.font = `${font} ${EXPORT_FONT_STACK}`
      return context.measureText(text).width
    })
    // The 0 covers captions without any line, where Math.max of nothing would be -Infinity.
    const { width: room, middles } = captionColumns(cellWidth, Math.max(0, ...widths))
    for (const [side, lines] of captions.entries()) {
      // Each line moves the cursor by its own height. With date, phase and weight the baselines
      // lie 28, 64 and 98 below captionsTop; without the date, the phase moves up to 24.
      let cursor = captionsTop + 14
      for (const { text, font, colour, baseline, height: down } of lines) {
        write(text, middles[side]!, cursor + baseline, font, colours[colour], room)
        cursor += down
      }
    }
  }

  if (pill && changeText) {
    context.font = `700 34px ${EXPORT_FONT_STACK}`
    const long = context.measureText(changeText).width + 60
    context.fillStyle = EXPORT_ACCENT_COLOR
    roundedRectPath(context, (width - long) / 2, pill.top, long, pill.height, pill.height / 2)
    context.fill()
    write(changeText, width / 2, pill.baseline, '700 34px', 'white')
  }
  return canvas
}

/** What stands below a photo. A text that is left out takes no space. */
function captionLines({ dateLabel, phaseText, weightText }: CompareSideData, show: ShownTexts) {
  const small = { font: '400 24px', colour: 'muted', baseline: 10, height: 34 } as const
  return [
    ...(show.date ? [{ text: dateLabel, font: '600 28px', colour: 'text', baseline: 14, height: 40 } as const] : []),
    ...(show.phase && phaseText ? [{ text: phaseText, ...small }] : []),
    ...(show.weight && weightText ? [{ text: weightText, ...small }] : []),
  ]
}

/** Fails when the canvas gives no picture, as an overlarge one does. */
export async function downloadCanvasPng(canvas: HTMLCanvasElement, name: string) {
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!png) throw new Error(`${name} could not be made`)
  saveFile(png, name)
}
