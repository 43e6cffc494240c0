import {
  alignmentLandmarks,
  faceBlur,
  faceEllipse,
  findAlignment,
  NO_PAN,
  type PanOffset,
  type PhotoPlacement,
  placePhoto,
} from '@/lib/progress/photos/alignment'
import type { BodyAnalysis } from '@/lib/progress/photos/bodyAnalysis'
import { loadImageCached, newCanvas } from './pixelImages'

/** A photo as it is drawn: with what was found in it, and the coach's move. */
export interface DrawnPhoto {
  image: HTMLImageElement
  record: BodyAnalysis | null | undefined
  move: PanOffset
}

export interface DrawingOptions {
  aligned: boolean
  /** Hides faces. */
  face: boolean
  /** Darkens backgrounds by this many per cent. */
  background: number
  zoom: number
}

type Cell = [x: number, y: number, width: number, height: number]

const CELL_COLOUR = '#2a2220'
const CELL_RADIUS = 14
const FACE_BLUR_PX = 22

const sizeOf = ({ naturalWidth: width, naturalHeight: height }: HTMLImageElement) => ({ width, height })

/** Draws one photo into its cell, aligned with those of the same pose on both sides. */
export async function drawComparePhoto(
  context: CanvasRenderingContext2D,
  photo: DrawnPhoto | undefined,
  ofPose: (DrawnPhoto | undefined)[],
  pose: string,
  [cellX, cellY, W, H]: Cell,
  options: DrawingOptions,
) {
  const mask = options.background > 0 && photo?.record?.mask
  // Everything is at hand before anything is clipped: other cells share this canvas.
  const maskImage = mask ? await loadImageCached(mask) : null

  context.save()
  roundedRectPath(context, cellX, cellY, W, H, CELL_RADIUS)
  context.clip()
  context.fillStyle = CELL_COLOUR
  context.fillRect(cellX, cellY, W, H)
  if (photo) {
    const frame = { W, H }
    const landmarks = options.aligned ? alignmentLandmarks(photo.record) : null
    const others = ofPose.flatMap((one) => {
      const found = alignmentLandmarks(one?.record)
      return one && found ? [{ landmarks: found, size: sizeOf(one.image) }] : []
    })
    const alignment = landmarks && findAlignment(others, frame)
    const move = options.aligned ? photo.move : NO_PAN
    const placed = placePhoto(sizeOf(photo.image), landmarks, alignment, frame, options.zoom, move)
    const rectangle = { ...placed, x: cellX + placed.x, y: cellY + placed.y }
    drawImage(context, photo.image, rectangle)
    if (options.face) blurFace(context, photo, pose, rectangle)
    // Last, since the blur draws the photo anew, and would leave a bright spot.
    if (maskImage) darkenBackground(context, maskImage, rectangle, options.background)
  }
  context.restore()
}

const drawImage = (context: CanvasRenderingContext2D, image: CanvasImageSource, { x, y, w, h }: PhotoPlacement) =>
  context.drawImage(image, x, y, w, h)

function darkenBackground(
  context: CanvasRenderingContext2D,
  mask: HTMLImageElement,
  placed: PhotoPlacement,
  level: number,
) {
  const [layer, drawing] = newCanvas(Math.ceil(placed.w), Math.ceil(placed.h))
  drawing.drawImage(mask, 0, 0, placed.w, placed.h)
  drawing.globalCompositeOperation = 'source-in'
  drawing.fillStyle = `rgba(0,0,0,${level / 100})`
  drawing.fillRect(0, 0, layer.width, layer.height)
  context.drawImage(layer, placed.x, placed.y)
}

function blurFace(
  context: CanvasRenderingContext2D,
  { image, record }: DrawnPhoto,
  pose: string,
  placed: PhotoPlacement,
) {
  const face = faceEllipse(record, pose, placed)
  if (!face) return
  const blur = faceBlur(FACE_BLUR_PX, face)
  context.save()
  context.beginPath()
  context.ellipse(placed.x + face.x, placed.y + face.y, face.across, face.down, 0, 0, 2 * Math.PI)
  context.clip()
  if ('filter' in context) {
    context.filter = `blur(${blur}px)`
    drawImage(context, image, placed)
  } else {
    // Some browsers can't blur on a canvas: a face drawn this small and enlarged again can't be told either.
    const [small, drawing] = newCanvas(
      Math.max(1, Math.round(placed.w / blur)),
      Math.max(1, Math.round(placed.h / blur)),
    )
    drawing.drawImage(image, 0, 0, small.width, small.height)
    drawImage(context, small, placed)
  }
  context.restore()
}

export function roundedRectPath(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
) {
  const [right, bottom] = [x + width, y + height]
  context.beginPath()
  context.moveTo(x + radius, y)
  context.arcTo(right, y, right, bottom, radius)
  context.arcTo(right, bottom, x, bottom, radius)
  context.arcTo(x, bottom, x, y, radius)
  context.arcTo(x, y, right, y, radius)
  context.closePath()
}
