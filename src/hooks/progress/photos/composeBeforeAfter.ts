import { saveFile } from '@/hooks/saveFile'
import {
  type BeforeAfterRatio,
  beforeAfterLayout,
  type CompareSideData,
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
  const { width, height, cellWidth, cellHeight, rowTops, columns, captionsTop, pill } = layout
  const [canvas, context] = newCanvas(width, height)
  context.fillStyle = colours.background
  context.fillRect(0, 0, width, height)
  context.textAlign = 'center'
  const write = (text: string, x: number, baseline: number, font: string, colour: string, room = width - 40) => {
    context.font = `${font} ${EXPORT_FONT_STACK}`
    context.fillStyle = colour
    context.fillText(text, x, baseline, room)
  }

  write('Progress', width / 2, 86, '700 34px', colours.text)
  write(poses.join(' · '), width / 2, 116, '400 22px', colours.muted)

  for (const [row, pose] of poses.entries()) {
    const ofPose = sides.map((side) => photoOf(side, pose))
    for (const [side, x] of columns.entries()) {
      const y = rowTops[row]!
      await drawComparePhoto(context, ofPose[side], ofPose, pose, [x, y, cellWidth, cellHeight], options)
      context.fillStyle = side === 0 ? BEFORE_COLOUR : EXPORT_ACCENT_COLOR
      roundedRectPath(context, x + 14, y + 14, 118, 38, 19)
      context.fill()
      write(side === 0 ? 'BEFORE' : 'AFTER', x + 73, y + 40, '700 19px', 'white')
    }
  }

  if (captionsTop !== null) {
    for (const [index, { dateLabel, phaseText, weightText }] of sides.entries()) {
      const middle = columns[index]! + cellWidth / 2
      const caption = (text: string, baseline: number, font: string, colour: string) =>
        write(text, middle, baseline, font, colour, cellWidth)
      let cursor = captionsTop + 14
      if (show.date) {
        caption(dateLabel, cursor + 14, '600 28px', colours.text)
        cursor += 40
      }
      if (show.phase && phaseText) {
        caption(phaseText, cursor + 10, '400 24px', colours.muted)
        cursor += 34
      }
      if (show.weight && weightText) caption(weightText, cursor + 10, '400 24px', colours.muted)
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

/** Fails when the canvas gives no picture, as an overlarge one does. */
export async function downloadCanvasPng(canvas: HTMLCanvasElement, name: string) {
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!png) throw new Error(`${name} could not be made`)
  saveFile(png, name)
}
