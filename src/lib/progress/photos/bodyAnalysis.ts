import { roundTo } from '@/lib/base/numbers'

/** What was found in a photo, kept with it. Positions are shares of the image's width and height. */
export interface BodyAnalysis {
  v: number
  /** The runtime and the model that found it. */
  engine: string
  /** Whether shoulders and hips were found; otherwise the positions mean nothing. */
  ok: boolean
  /** The photo's own size in pixels. */
  w: number
  h: number
  /** The body's centre line. */
  cx: number
  /** The heights of the shoulders, the hips and, where they show, the knees. */
  sh: number
  hp: number
  kn: number | null
  face: [x: number, y: number] | null
  /** Radius of the hidden face, as a share of the photo's width. */
  faceR: number
  /** Where the person is; right and bottom are exclusive. */
  bbox: [left: number, top: number, right: number, bottom: number] | null
  /** How well shoulders, hips and knees show, left before right. */
  vis: number[]
  /** The background as a PNG data URL: black, opaque where nobody stands. */
  mask: string | null
  maskW: number
  maskH: number
}

export const BODY_ANALYSIS_VERSION = 1
export const BODY_MASK_MAX_SIDE = 160
const FACE_RADIUS = 0.1
const MIN_VISIBILITY = 0.5
/** Covered knees are guessed too readily. */
const KNEE_MIN_VISIBILITY = 0.75
/** Of the image's height: shoulders and hips closer than that are no standing body. */
const MIN_TORSO = 0.02
/** Knees this low are guessed below the photo's edge. */
const LOWEST_KNEES = 0.98

/** Points of the pose model, by their place in its list. */
const NOSE = 0
const EARS = [7, 8] as const
const SHOULDERS = [11, 12] as const
const HIPS = [23, 24] as const
const KNEES = [25, 26] as const

export interface Landmark {
  x: number
  y: number
  visibility?: number
}

/** Whether hips lie far enough below shoulders. */
export const isTorso = (shoulders: number, hips: number) => roundTo(hips - shoulders, 4) > MIN_TORSO

export const noBody = (engine: string, w: number, h: number): BodyAnalysis => ({
  v: BODY_ANALYSIS_VERSION,
  engine,
  ok: false,
  w,
  h,
  cx: 0.5,
  sh: 0,
  hp: 0,
  kn: null,
  face: null,
  faceR: FACE_RADIUS,
  bbox: null,
  vis: [],
  mask: null,
  maskW: 0,
  maskH: 0,
})

type BodyLines = Pick<BodyAnalysis, 'cx' | 'sh' | 'hp' | 'kn' | 'face' | 'vis'>

/** Reads shoulders, hips, knees and face off the model's points; null without a body that can be aligned. */
export function bodyLines(landmarks: Landmark[] | undefined): BodyLines | null {
  if (!landmarks || landmarks.length <= KNEES[1]) return null
  const visibility = (index: number) => landmarks[index]?.visibility ?? 0
  const mean = (axis: 'x' | 'y', ...points: number[]) =>
    points.reduce((sum, index) => sum + landmarks[index]![axis], 0) / points.length

  const vis = [...SHOULDERS, ...HIPS, ...KNEES].map((index) => roundTo(visibility(index), 2))
  if (Math.min(...vis.slice(0, 4)) < MIN_VISIBILITY) return null
  const [shoulders, hips, knees] = [mean('y', ...SHOULDERS), mean('y', ...HIPS), mean('y', ...KNEES)]
  if (!isTorso(shoulders, hips)) return null

  const showsKnees = Math.min(...vis.slice(4)) >= KNEE_MIN_VISIBILITY && knees > hips && knees < LOWEST_KNEES
  const showsFace = [NOSE, ...EARS].some((index) => visibility(index) >= MIN_VISIBILITY)
  const nose = landmarks[NOSE]!
  return {
    cx: roundTo(mean('x', ...SHOULDERS, ...HIPS), 4),
    sh: roundTo(shoulders, 4),
    hp: roundTo(hips, 4),
    kn: showsKnees ? roundTo(knees, 4) : null,
    face: showsFace ? [roundTo(nose.x, 4), roundTo(nose.y, 4)] : null,
    vis,
  }
}

/** A small mask: for each of its pixels how much of the background lies there, from 0 to 255. */
export interface SmallMask {
  alpha: Uint8ClampedArray
  width: number
  height: number
  bbox: BodyAnalysis['bbox']
}

/** Shrinks a segmentation. Every second row and column is enough for that. */
export function downsampleBodyMask(
  isPerson: (pixel: number) => boolean,
  fullWidth: number,
  fullHeight: number,
): SmallMask {
  const scale = BODY_MASK_MAX_SIDE / Math.max(fullWidth, fullHeight)
  const width = Math.max(1, Math.round(fullWidth * scale))
  const height = Math.max(1, Math.round(fullHeight * scale))
  const alpha = new Uint8ClampedArray(width * height)
  let [left, top, right, bottom] = [fullWidth, fullHeight, -1, -1]
  for (let row = 0; row < height; row++) {
    const [firstY, endY] = block(row, fullHeight, height)
    for (let column = 0; column < width; column++) {
      const [firstX, endX] = block(column, fullWidth, width)
      let samples = 0
      let background = 0
      for (let y = firstY; y < endY; y += 2) {
        for (let x = firstX; x < endX; x += 2) {
          samples++
          if (!isPerson(y * fullWidth + x)) {
            background++
            continue
          }
          left = Math.min(left, x)
          right = Math.max(right, x)
          top = Math.min(top, y)
          bottom = Math.max(bottom, y)
        }
      }
      alpha[row * width + column] = Math.round((255 * background) / Math.max(1, samples))
    }
  }
  const bbox: BodyAnalysis['bbox'] =
    right < 0 ? null : [left / fullWidth, top / fullHeight, (right + 1) / fullWidth, (bottom + 1) / fullHeight]
  return { alpha, width, height, bbox }
}

/** The pixels of the large mask that one of the small mask stands for. */
function block(index: number, from: number, to: number): [first: number, end: number] {
  const first = Math.floor((index * from) / to)
  return [first, Math.max(first + 1, Math.floor(((index + 1) * from) / to))]
}
