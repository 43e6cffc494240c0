/*
 * Draws a person as an image of palette indices and hands back a function that turns them into a
 * PNG in given colours. The geometry is worked out once for a shape; a call of that function only
 * builds a palette, whose order must match the ink numbers. Shapes are painted back to front into
 * one pixel array, so a later shape covers an earlier one and the order of the calls is part of
 * the drawing.
 */
import { type Colour, makeIndexedPng } from './madeFiles'

/*
 * Progress photos, drawn: somebody in shirt and shorts before a wall. They are plain, but a model that looks for people
 * finds shoulders, hips and knees in them.
 */

export type FigurePose = 'front' | 'side' | 'back'

export interface FigureShape {
  pose: FigurePose
  isWoman: boolean
  /** 1 is slim, 1.3 stout. */
  girth: number
  /** How much of the photo's height the body takes: less from further away. */
  size: number
  /** Where the body stands, in shares of the photo's width from its middle. */
  place: number
  /** Arms raised and bent. */
  isFlexed?: boolean
}

export interface FigureColours {
  wall: Colour
  skin: Colour
  hair: Colour
  shirt: Colour
}

const WIDTH = 360
const HEIGHT = 480
/**
 * Each number is a position in the palette that drawFigure lists, so a new ink needs its colour at
 * the same place there.
 */
const INK = { wall: 0, floor: 1, skin: 2, shade: 3, hair: 4, shirt: 5, fold: 6, shorts: 7, dark: 8, white: 9, lips: 10 }
const SHORTS: Colour = [44, 48, 62]

const darker = ([r, g, b]: Colour, share: number): Colour => [r * share, g * share, b * share]

/** The picture of one figure, for as many people as there are colours: only its palette differs. */
export function drawFigure(shape: FigureShape): (colours: FigureColours) => Uint8Array {
  const paint = makeIndexedPng(WIDTH, HEIGHT, pixelsOf(shape))
  return ({ wall, skin, hair, shirt }) =>
    paint([
      wall,
      darker(wall, 0.62),
      skin,
      darker(skin, 0.82),
      hair,
      shirt,
      darker(shirt, 0.8),
      SHORTS,
      [38, 28, 26],
      [246, 244, 240],
      [176, 92, 84],
    ])
}

type Point = [x: number, y: number]

function pixelsOf({ pose, isWoman, girth, size, place, isFlexed = false }: FigureShape): Uint8Array {
  const pixels = new Uint8Array(WIDTH * HEIGHT).fill(INK.wall)
  pixels.fill(INK.floor, WIDTH * Math.round(HEIGHT * 0.9))
  const body = size * HEIGHT
  // The feet stand at 0.965 of the height, near row 463, whatever the size, so a smaller body gets
  // a lower crown and stays on the floor. At size 0.8 the body takes 384 pixels and starts near
  // row 79.
  const top = HEIGHT * 0.965 - body
  // Lengths are shares of the body's height, from the middle of its crown.
  const toPixels = ([x, y]: Point): Point => [WIDTH * (0.5 + place) + x * body, top + y * body]

  // Tests each pixel of the box, cut to the picture. Without the cut in x, a shape over the right
  // edge would go on at the left of the next row, because the array is flat.
  const fill = (ink: number, [left, up]: Point, [right, down]: Point, isInside: (x: number, y: number) => boolean) => {
    for (let y = Math.max(0, Math.floor(up)); y <= Math.min(HEIGHT - 1, Math.ceil(down)); y++) {
      for (let x = Math.max(0, Math.floor(left)); x <= Math.min(WIDTH - 1, Math.ceil(right)); x++) {
        if (isInside(x, y)) pixels[y * WIDTH + x] = ink
      }
    }
  }
  const oval = (ink: number, middle: Point, across: number, down: number) => {
    const [x, y] = toPixels(middle)
    const [a, d] = [across * body, down * body]
    fill(ink, [x - a, y - d], [x + a, y + d], (px, py) => ((px - x) / a) ** 2 + ((py - y) / d) ** 2 <= 1)
  }
  /** From one round end to another, as thick as each says. */
  const limb = (ink: number, from: Point, thick: number, to: Point, thin: number) => {
    const [[ax, ay], [bx, by]] = [toPixels(from), toPixels(to)]
    const [ra, rb] = [thick * body, thin * body]
    const [dx, dy] = [bx - ax, by - ay]
    const r = Math.max(ra, rb)
    fill(ink, [Math.min(ax, bx) - r, Math.min(ay, by) - r], [Math.max(ax, bx) + r, Math.max(ay, by) + r], (x, y) => {
      // Where the nearest point of the line lies, from 0 at one end to 1 at the other; the clamp
      // makes the ends round. The radius changes along with it: 0.047 at the hip and 0.032 at the
      // knee give 0.0395 halfway. Two equal ends would divide zero by zero and paint nothing.
      const along = Math.min(1, Math.max(0, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)))
      return Math.hypot(x - ax - along * dx, y - ay - along * dy) <= ra + along * (rb - ra)
    })
  }
  /** A trunk: at each height so wide to both sides, from top to bottom. */
  const trunk = (ink: number, middle: number, widths: [y: number, half: number][]) => {
    // One band for each pair of neighbours, so the heights must run downwards, and fewer than two
    // paint nothing.
    for (let at = 1; at < widths.length; at++) {
      const [[y1, half1], [y2, half2]] = [widths[at - 1]!, widths[at]!]
      const [[x, up], [, down]] = [toPixels([middle, y1]), toPixels([middle, y2])]
      const widest = Math.max(half1, half2) * body
      fill(ink, [x - widest, up], [x + widest, down], (px, py) => {
        const share = Math.min(1, Math.max(0, (py - up) / (down - up)))
        return Math.abs(px - x) <= (half1 + share * (half2 - half1)) * body
      })
    }
  }

  const isSide = pose === 'side'
  // Girth widens the waist in full, the hips by 0.4 of it and the thighs by half; the shoulders
  // stay. For a man, 1.3 turns 0.076 into 0.0988 at the waist, but 0.082 into only 0.0918 at the
  // hips.
  const waist = (isWoman ? 0.068 : 0.076) * girth
  const hips = (isWoman ? 0.09 : 0.082) * (0.6 + 0.4 * girth)
  const shoulders = isWoman ? 0.098 : 0.112
  const thigh = 0.047 * (0.5 + 0.5 * girth)

  // Long hair comes first, so that whatever neck, shirt or face follows lies over it.
  if (isWoman && pose !== 'front') limb(INK.hair, [isSide ? 0.018 : 0, 0.06], 0.044, [isSide ? 0.026 : 0, 0.17], 0.03)
  if (isWoman && pose === 'front') limb(INK.hair, [0, 0.06], 0.05, [0, 0.14], 0.044)

  // Legs, then what covers them.
  for (const side of [1, -1]) {
    const x = isSide ? side * 0.012 : side * 0.048
    // From the side, the leg painted first is the far one: it is shaded, and the near one partly
    // covers it.
    const ink = isSide && side === 1 ? INK.shade : INK.skin
    limb(ink, [x, 0.53], thigh, [x * 1.08, 0.72], 0.032)
    limb(ink, [x * 1.08, 0.72], 0.032, [x * 1.12, 0.93], 0.019)
    limb(ink, [x * 1.08, 0.78], 0.033, [x * 1.12, 0.86], 0.022)
    const toe: Point = isSide ? [x - 0.05, 0.972] : [x * 1.5, 0.975]
    limb(INK.dark, [x * 1.12, 0.965], 0.02, toe, 0.015)
  }
  for (const side of isSide ? [0] : [1, -1]) {
    limb(INK.shorts, [side * 0.046, 0.51], thigh + 0.008, [side * 0.052, 0.63], thigh + 0.004)
  }

  if (isSide) {
    const belly = 0.05 * girth
    // The shorts begin above the shirt's hem at 0.47, here and in the other views, and the shirt
    // covers the overlap, so no gap opens between them.
    trunk(INK.shorts, 0, [
      [0.45, belly],
      [0.5, 0.062 * (0.6 + 0.4 * girth)],
      [0.56, thigh + 0.01],
    ])
    limb(INK.skin, [0.004, 0.1], 0.024, [0.006, 0.18], 0.027)
    trunk(INK.shirt, 0, [
      [0.165, 0.028],
      [0.19, 0.046],
      [0.27, 0.06],
      [0.37, belly + 0.004],
      [0.47, 0.058 * (0.6 + 0.4 * girth)],
    ])
  } else {
    trunk(INK.shorts, 0, [
      [0.44, waist],
      [0.5, hips],
      [0.56, hips + 0.004],
    ])
    limb(INK.shade, [0, 0.1], 0.025, [0, 0.175], 0.028)
    // The hem takes the larger of hips and waist. At girth 1.3 a man's waist of 0.0988 is wider
    // than his hips, so the hem becomes 0.1008 and doesn't cut in below the belly.
    trunk(INK.shirt, 0, [
      [0.16, 0.035],
      [0.178, shoulders - 0.015],
      [0.205, shoulders],
      [0.29, (shoulders + waist) / 2 + 0.004],
      [0.37, waist],
      [0.47, Math.max(hips - 0.004, waist + 0.002)],
    ])
    if (pose === 'front') oval(INK.skin, [0, 0.163], 0.03, 0.018)
    limb(INK.fold, [0, pose === 'front' ? 0.24 : 0.2], 0.0025, [0, 0.44], 0.0025)
  }

  // Arms: hanging, or raised and bent.
  for (const side of isSide ? [0] : [1, -1]) {
    const shoulder: Point = isSide ? [0.004, 0.2] : [side * (shoulders - 0.006), 0.2]
    const elbow: Point = isSide ? [0.016, 0.34] : isFlexed ? [side * 0.215, 0.19] : [side * (shoulders + 0.035), 0.34]
    const wrist: Point = isSide ? [-0.012, 0.46] : isFlexed ? [side * 0.185, 0.08] : [side * (shoulders + 0.052), 0.465]
    const ink = isSide ? INK.shade : INK.skin
    limb(ink, shoulder, 0.027, elbow, 0.021)
    limb(ink, elbow, 0.022, wrist, 0.014)
    oval(ink, [wrist[0], wrist[1] + (isFlexed ? -0.02 : 0.022)], 0.014, 0.023)
    const sleeve: Point = [(shoulder[0] * 2 + elbow[0]) / 3, (shoulder[1] * 2 + elbow[1]) / 3]
    // From the side the arm hangs before the shirt, where a sleeve in the shirt's own colour would
    // vanish.
    limb(isSide ? INK.fold : INK.shirt, shoulder, 0.032, sleeve, 0.029)
  }

  // The head.
  if (pose === 'back') {
    oval(INK.skin, [-0.043, 0.072], 0.007, 0.014)
    oval(INK.skin, [0.043, 0.072], 0.007, 0.014)
    oval(INK.hair, [0, 0.062], 0.043, 0.06)
  } else if (isSide) {
    oval(INK.hair, [0.01, 0.055], 0.048, 0.054)
    // The face sits further left than the hair beneath it, which leaves hair at the back of the
    // head.
    oval(INK.skin, [-0.01, 0.072], 0.036, 0.052)
    limb(INK.skin, [-0.042, 0.068], 0.005, [-0.052, 0.08], 0.006)
    oval(INK.hair, [0.004, 0.028], 0.042, 0.024)
    oval(INK.shade, [0.014, 0.074], 0.008, 0.014)
    oval(INK.dark, [-0.03, 0.064], 0.005, 0.005)
    limb(INK.lips, [-0.041, 0.099], 0.003, [-0.03, 0.1], 0.003)
  } else {
    oval(INK.shade, [-0.044, 0.072], 0.007, 0.014)
    oval(INK.shade, [0.044, 0.072], 0.007, 0.014)
    oval(INK.hair, [0, 0.05], 0.045, 0.05)
    oval(INK.skin, [0, 0.07], 0.041, 0.055)
    oval(INK.hair, [0, 0.024], 0.037, 0.02)
    for (const side of [1, -1]) {
      oval(INK.white, [side * 0.017, 0.064], 0.009, 0.0055)
      oval(INK.dark, [side * 0.017, 0.064], 0.0045, 0.005)
      limb(INK.hair, [side * 0.009, 0.052], 0.002, [side * 0.026, 0.051], 0.002)
    }
    limb(INK.shade, [0, 0.068], 0.003, [0, 0.083], 0.006)
    limb(INK.lips, [-0.012, 0.1], 0.003, [0.012, 0.1], 0.003)
  }
  return pixels
}
