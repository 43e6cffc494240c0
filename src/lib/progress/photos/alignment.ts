import { type BodyAnalysis, isTorso } from './bodyAnalysis'

/** The body lines by which photos are brought together. */
export type AlignmentLandmarks = Pick<BodyAnalysis, 'sh' | 'hp' | 'cx'>

export interface PhotoSize {
  width: number
  height: number
}

export interface Frame {
  W: number
  H: number
}

/** Where all photos of a pose have their shoulders, and how long their torsos are, as shares of the frame's height. */
export interface Alignment {
  T: number
  Ys: number
}

/** A photo's rectangle in its frame, which clips it. */
export interface PhotoPlacement {
  x: number
  y: number
  w: number
  h: number
  /** How many pixels of the frame one pixel of the photo covers. */
  pxPerPhotoPx: number
}

/** A coach's move of one photo, in shares of its frame. */
export type PanOffset = [dx: number, dy: number]
export const NO_PAN: PanOffset = [0, 0]

export const DEFAULT_PHOTO_SIZE: PhotoSize = { width: 3, height: 4 }
export const MIN_COMPARE_ZOOM = 0.5
export const MAX_COMPARE_ZOOM = 4
const MAX_PX_PER_PHOTO_PX = 2
/** Where shoulders stand when every photo allows it. */
const USUAL_SHOULDERS = 0.22

export const clampCompareZoom = (zoom: number) => Math.min(MAX_COMPARE_ZOOM, Math.max(MIN_COMPARE_ZOOM, zoom))

/** Null for a photo that can't be aligned. */
export function alignmentLandmarks(body: BodyAnalysis | null | undefined): AlignmentLandmarks | null {
  if (!body?.ok || !isTorso(body.sh, body.hp) || !(body.cx > 0 && body.cx < 1)) return null
  return { sh: body.sh, hp: body.hp, cx: body.cx }
}

/** The whole photo in the middle of the frame. */
export function fitContain({ width, height }: PhotoSize, { W, H }: Frame): PhotoPlacement {
  const isWider = width / height > W / H
  const w = isWider ? W : (H * width) / height
  const h = isWider ? (W * height) / width : H
  return { x: (W - w) / 2, y: (H - h) / 2, w, h, pxPerPhotoPx: w / width }
}

/**
 * Finds the smallest torso with which all photos share one shoulder line and none leaves an empty edge in its frame.
 * Null when even the largest one leaves a gap.
 */
export function findAlignment(photos: { landmarks: AlignmentLandmarks; size: PhotoSize }[], frame: Frame) {
  if (photos.length === 0) return null
  const fitted = photos.map(({ landmarks, size }) => ({ ...landmarks, ...fitContain(size, frame) }))
  // From 0.2 to 1.2 in steps of 0.005, counted whole: added up, the last one would be missed.
  for (let step = 40; step <= 240; step++) {
    const T = step / 200
    let [highest, lowest] = [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY]
    const fills = fitted.every(({ sh, hp, cx, w, h }) => {
      const scale = (T * frame.H) / (h * (hp - sh))
      highest = Math.max(highest, 1 - (scale * h * (1 - sh)) / frame.H)
      lowest = Math.min(lowest, (scale * h * sh) / frame.H)
      return scale * w * Math.min(cx, 1 - cx) >= frame.W / 2
    })
    if (fills && highest <= lowest) return { T, Ys: Math.min(lowest, Math.max(highest, USUAL_SHOULDERS)) }
  }
  return null
}

/** Fits a photo into its frame, or aligns it; then come the common zoom about the frame's middle, and its own move. */
export function placePhoto(
  size: PhotoSize,
  landmarks: AlignmentLandmarks | null,
  alignment: Alignment | null,
  frame: Frame,
  zoom: number,
  [dx, dy]: PanOffset = NO_PAN,
): PhotoPlacement {
  const { W, H } = frame
  const fitted = fitContain(size, frame)
  let { x, y } = fitted
  let scale = 1
  if (landmarks && alignment) {
    scale = (alignment.T * H) / (fitted.h * (landmarks.hp - landmarks.sh))
    x = W / 2 - scale * fitted.w * landmarks.cx
    y = alignment.Ys * H - scale * fitted.h * landmarks.sh
  }
  const w = fitted.w * scale * zoom
  return {
    x: (x - W / 2) * zoom + W / 2 + dx * W,
    y: (y - H / 2) * zoom + H / 2 + dy * H,
    w,
    h: fitted.h * scale * zoom,
    pxPerPhotoPx: w / size.width,
  }
}

export const guideLineTop = ({ y, h }: PhotoPlacement, line: number) => y + h * line

/** Whether a photo is enlarged so far that it looks worse than it is. */
export const isBeyondResolution = ({ pxPerPhotoPx }: PhotoPlacement) => pxPerPhotoPx > MAX_PX_PER_PHOTO_PX

export const isBackPose = (pose: string) => /back/i.test(pose)

export const GUIDE_LINE_COLORS = { Shoulders: '#5fe3a1', Hips: '#7cc4ff', Knees: '#ffd166' } as const

/** The lines that a photo shows, each with its share of the photo's height. */
export const guideLines = ({ sh, hp, kn }: BodyAnalysis) =>
  (
    [
      ['Shoulders', sh],
      ['Hips', hp],
      ['Knees', kn],
    ] as const
  ).flatMap(([name, line]) => (line === null ? [] : [{ name, line, color: GUIDE_LINE_COLORS[name] }]))

/** The ellipse that hides a face, in pixels of the photo as it is drawn; null when there is none to hide. */
export function faceEllipse(
  body: BodyAnalysis | null | undefined,
  pose: string,
  { w, h }: Pick<PhotoPlacement, 'w' | 'h'>,
) {
  if (!body?.face || isBackPose(pose)) return null
  const [x, y] = body.face
  return { x: x * w, y: y * h, across: body.faceR * w, down: 1.25 * body.faceR * w }
}

/** The blur over a face, in pixels: on an enlarged photo the usual one would still show who it is. */
export const faceBlur = (usual: number, { across }: { across: number }) => Math.max(usual, 0.35 * across)
