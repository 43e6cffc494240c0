/*
 * Builds the front and back view of a body as SVG path data, once, when the module loads. The
 * coordinates are strings of x and y pairs for one half of the body; each string is parsed,
 * mirrored and turned into closed Bézier curves, and the results are stacked as outline, muscles
 * and detail lines. Both views share the outline and the coordinate system, and so do the label
 * positions at the end. The muscle names come from the group table as a type only, so nothing is
 * imported at run time.
 */
import type { BodyMapGroup } from './muscleGroups'

/**
 * Two standing figures of our own drawing. Only the left half is written down, as points that a smooth line joins; the
 * other half is its mirror image.
 */

export interface FigurePath {
  d: string
  /**
   * Set on the outline and the detail lines, while muscles have a group instead: each path built
   * here has exactly one of the two.
   */
  layer?: 'base' | 'detail'
  /**
   * Not unique within a figure: the front has two paths for Calves, so whatever marks a group must
   * mark all its paths.
   */
  group?: BodyMapGroup
}

export interface BodyFigureDrawing {
  viewBox: string
  paths: FigurePath[]
}

/**
 * The x of the mirror axis. A point at x lands at 392 - x, so 191 becomes 201.
 */
const MIDDLE = 196
/**
 * Starts at -8 and is 408 wide, so it ends at 400 and its centre is 196, the same as MIDDLE.
 * Change the two together, or the figure stands off centre.
 */
const VIEW_BOX = '-8 0 408 1160'

type Point = [x: number, y: number]

/** A closed line through all points, rounded as a spring would lie through them. */
function smooth(points: Point[]): string {
  // Wraps round at both ends, as the line is closed. The length is added first because the
  // remainder of a negative number is negative in JavaScript: with 3 points, -1 becomes 2 and 4
  // becomes 1.
  const at = (index: number) => points[(index + points.length) % points.length]!
  const text = (x: number, y: number) => `${Math.round(x)} ${Math.round(y)}`
  // One cubic curve for each point, leading to the next; the last one leads back to the first.
  const curves = points.map(([x, y], index) => {
    const [before, next, after] = [at(index - 1), at(index + 1), at(index + 2)]
    // The first control point lies a sixth of the way along the line between the two neighbours.
    // For the points 190 396, 154 393 and 190 401, the first curve gets 190 - 36/6 = 184 and 396 -
    // 8/6, rounded to 395.
    const from = text(x + (next[0] - before[0]) / 6, y + (next[1] - before[1]) / 6)
    // The same rule seen from the other end, hence the minus. The curve arrives in the direction
    // in which the following one leaves, so no corner shows at the point.
    const to = text(next[0] - (after[0] - x) / 6, next[1] - (after[1] - y) / 6)
    return `C${from} ${to} ${text(...next)}`
  })
  // Needs at least one point, as spreading a missing first one throws.
  return `M${text(...points[0]!)}${curves.join('')}Z`
}

/** A shape and its mirror image. */
function both(numbers: string): string {
  // Exactly one space may stand between numbers: a second one yields an empty piece, which Number
  // turns into 0, and all later pairs shift.
  const values = numbers.split(' ').map(Number)
  // Even positions take the number after them as their y; odd ones return an empty list, which
  // flatMap drops. So 164 152 146 176 gives two points. An odd count would leave the last y
  // undefined and put NaN into the path.
  const half = values.flatMap((x, index): Point[] => (index % 2 ? [] : [[x, values[index + 1]!]]))
  // Drawn the other way round, or the two halves would cancel each other out where they overlap.
  return smooth(half) + smooth(half.map(([x, y]): Point => [2 * MIDDLE - x, y]).reverse())
}

/**
 * Head and trunk reach past the axis, to 200 and 204, so that they overlap their mirror images and
 * no seam shows down the middle.
 */
const BODY = [
  // Head and neck
  '200 10 168 16 152 44 152 84 166 118 184 136 200 138',
  '204 112 170 112 168 150 150 172 112 188 100 215 204 240',
  // Trunk and leg
  '204 170 150 176 104 190 84 222 88 300 99 370 107 430 101 490 86 545 77 610 77 680 86 760 100 830 108 880 106 940 116 1010 132 1070 134 1102 104 1130 112 1144 168 1142 182 1120 180 1080 186 1010 190 940 186 880 188 800 193 700 204 650',
  // Arm
  '112 188 76 198 46 222 30 262 24 320 24 380 16 440 6 510 8 580 14 640 4 690 8 730 24 752 42 736 50 690 44 640 56 570 72 500 80 430 90 370 100 300 112 240',
]

/**
 * Pairs rather than a record, because a group may need several shapes, as Calves does here. Points
 * stop at 191 or before, which leaves 10 units between the halves.
 */
const FRONT: [BodyMapGroup, string][] = [
  ['Traps', '164 152 146 176 116 190 150 198 184 200 176 176'],
  ['Chest', '191 212 150 203 116 210 99 244 100 292 130 320 170 317 191 302'],
  ['Front Delts', '108 200 84 208 68 232 66 262 76 284 88 262 96 232'],
  ['Shoulders', '74 206 48 226 34 262 32 310 42 330 54 312 62 282 60 244'],
  ['Biceps', '74 296 56 322 40 352 34 400 46 430 64 424 78 390 86 340'],
  ['Forearms', '32 430 20 470 14 530 18 590 26 630 40 612 52 560 66 500 70 448 52 440'],
  ['Abs', '191 326 162 330 150 350 152 400 150 450 156 500 172 552 191 574'],
  ['Obliques', '98 308 104 360 112 420 108 480 106 516 128 534 152 540 142 490 142 430 140 370 136 334'],
  ['Hips', '102 528 92 562 98 596 128 610 158 604 164 574 134 546'],
  ['Adductors', '191 594 168 604 166 640 176 690 187 732 191 700'],
  ['Quads', '94 608 85 670 91 750 106 822 128 848 158 844 180 812 186 764 176 704 160 644 136 618'],
  ['Calves', '116 880 112 930 120 1000 136 1060 148 1040 146 970 136 900'],
  ['Calves', '178 886 162 900 160 960 168 1020 178 980 184 930'],
]

/**
 * These points also stay at 191 or below, and the line of the spine uses the free strip up to 201.
 */
const BACK: [BodyMapGroup, string][] = [
  ['Traps', '191 118 176 126 166 150 140 166 106 186 140 204 166 240 191 326'],
  ['Upper Back', '136 212 108 210 102 246 112 290 146 312 182 330 166 262'],
  ['Rear Delts', '104 200 76 206 52 228 44 266 52 302 72 296 90 268 98 236'],
  ['Triceps', '68 306 44 318 34 360 34 410 48 438 64 428 80 386 88 330 84 300'],
  ['Forearms', '32 438 20 480 14 530 18 590 26 630 40 612 52 560 66 500 70 452 52 448'],
  ['Lats', '100 298 102 350 112 410 130 446 160 462 178 420 184 360 172 338 136 318'],
  ['Lower Back', '190 372 186 430 164 476 134 482 136 512 164 532 190 544'],
  ['Abductors', '116 482 100 508 92 544 94 574 118 566 148 544 142 506'],
  ['Glutes', '191 552 166 548 128 572 98 590 92 630 108 662 146 668 182 654 191 622'],
  ['Adductors', '190 666 176 672 174 710 184 760 190 720'],
  ['Hamstrings', '98 670 88 720 96 800 112 852 136 836 156 862 180 840 182 770 170 700 160 682 128 680'],
  ['Calves', '112 884 110 940 122 1000 142 1022 152 1004 172 1030 186 980 184 910 168 880 148 894 130 874'],
]

/** Lines: of the belly and under the knee; of the spine. */
const FRONT_DETAILS = ['190 396 154 393 190 401', '190 456 154 452 190 461', '122 862 140 878 162 862 140 884']
/**
 * Its points at 192 to 194 are mirrored to 198 to 200, so both strokes fit between the back
 * muscles.
 */
const BACK_DETAILS = ['194 330 192 440 194 540']

/**
 * The order matters, since SVG paints later paths over earlier ones: an outline placed last would
 * cover the muscles.
 */
const figure = (muscles: [BodyMapGroup, string][], details: string[]): BodyFigureDrawing => ({
  viewBox: VIEW_BOX,
  paths: [
    ...BODY.map((points): FigurePath => ({ d: both(points), layer: 'base' })),
    ...muscles.map(([group, points]): FigurePath => ({ d: both(points), group })),
    ...details.map((points): FigurePath => ({ d: both(points), layer: 'detail' })),
  ],
})

/**
 * The front has 3 outline, 13 muscle and 3 detail paths, the back 3, 12 and 1. The two keys also
 * type the figure of each label below, so renaming one is caught by the compiler.
 */
export const BODY_FIGURES = { front: figure(FRONT, FRONT_DETAILS), back: figure(BACK, BACK_DETAILS) }

/** Where the sets of a group are written. */
export const BODY_MAP_LABELS: { group: BodyMapGroup; figure: keyof typeof BODY_FIGURES; x: number; y: number }[] = [
  { group: 'Adductors', figure: 'front', x: 196, y: 652 },
  { group: 'Abductors', figure: 'back', x: 265, y: 540 },
  { group: 'Lower Back', figure: 'back', x: 202, y: 470 },
  { group: 'Obliques', figure: 'front', x: 111, y: 400 },
  { group: 'Upper Back', figure: 'back', x: 152, y: 270 },
  { group: 'Shoulders', figure: 'front', x: 356, y: 310 },
  { group: 'Chest', figure: 'front', x: 135, y: 278 },
  { group: 'Front Delts', figure: 'front', x: 308, y: 252 },
  { group: 'Biceps', figure: 'front', x: 55, y: 372 },
  { group: 'Forearms', figure: 'front', x: 34, y: 545 },
  { group: 'Abs', figure: 'front', x: 194, y: 420 },
  { group: 'Quads', figure: 'front', x: 164, y: 730 },
  { group: 'Traps', figure: 'back', x: 160, y: 166 },
  { group: 'Lats', figure: 'back', x: 130, y: 380 },
  { group: 'Rear Delts', figure: 'back', x: 73, y: 268 },
  { group: 'Triceps', figure: 'back', x: 46, y: 380 },
  { group: 'Glutes', figure: 'back', x: 155, y: 594 },
  { group: 'Hamstrings', figure: 'back', x: 130, y: 755 },
  { group: 'Calves', figure: 'back', x: 173, y: 980 },
]
