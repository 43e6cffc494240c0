import { groupBy } from '@/lib/base/objects'
import { canonicalTaxonomyValue, taxonomySlug } from '@/lib/exercises/taxonomy'
import { route } from '../../app'

/** A figure is 60 wide; what stands on its left half is drawn again, mirrored, on the right. */
type Shape = [muscle: string | null, path: string]

const ellipse = (x: number, y: number, rx: number, ry: number) =>
  `M${x - rx} ${y}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0Z`

const ARMS_AND_LEGS: Shape[] = [
  [null, 'M30 2a6 7.5 0 0 0 0 15Z'],
  ['Neck', 'M26.5 17h3.5v5.5q-2 0-3.5-1Z'],
  ['Forearms', 'M9.8 48q-3 6-3.6 15.5q1.6 1 3.2 0q3.6-7 4.6-14.5q-2-2-4.2-1Z'],
  [null, ellipse(7.2, 67.5, 2.1, 3.2)],
  [null, ellipse(22.5, 126, 3, 2.2)],
]

const FRONT: Shape[] = [
  ...ARMS_AND_LEGS,
  ['Traps', 'M25.8 19.5q-3 3-7 3.6l11.2 0v-2Z'],
  ['Side Delts', 'M15.5 24.5q-4 2-3.8 9.5l2.3-1q.4-5 3-8.5Z'],
  ['Front Delts', 'M21 24.2q-5-1.2-6.3 8.8q3.6-.4 5.3-4Z'],
  ['Chest', 'M29.5 24.8q-5-1.6-8.2.2q-2.6 5-1.2 9q5 3.8 9.4.8Z'],
  ['Biceps', 'M14.3 34.5q-3.8 5-3.7 12.2q2.3 1.2 4 .4q2.6-5.5 2.4-13Z'],
  ['Abs', 'M29.5 37q-3.6 1.4-5 .6q.2 11 1.6 19.4l3.4 2.5Z'],
  ['Obliques', 'M23.5 37.2q-2.3-.4-3-1.7q.5 9-1 20.5l5.5 1q-1.4-9-1.5-19.8Z'],
  ['Hip Flexors', 'M19.6 57.5l5.6 1l4.3 3.3v3.2q-6-1.6-10.3-5Z'],
  ['Abductors', 'M18.6 60.5q-2.8 6-2.3 14.5l2.4-2q-.2-7 1.3-11.5Z'],
  ['Quads', 'M20.6 62.6q-2.6 8-1.8 18q1 8 3.2 11q3 .6 4.6-1q2-10 .4-25Z'],
  ['Adductors', 'M27.8 66.2l1.8.3q.2 9-1.8 17.5q.8-9 0-17.8Z'],
  [null, 'M20 96q-1.8 8-.4 16l1.5 11h2.8q2.6-14 2-26.5q-3-1.5-5.9-.5Z'],
]

const BACK: Shape[] = [
  ...ARMS_AND_LEGS,
  ['Traps', 'M26.2 19.5q-3 3-7.2 3.8q6 3 8 9l2.5 8v-21Z'],
  ['Side Delts', 'M15 24.8q-3.6 2-3.4 9.2l2-.8q.4-5 2.6-8.7Z'],
  ['Rear Delts', 'M18.5 24q-3.6.8-4.3 9q4-.6 7.3-5.5Z'],
  ['Upper Back', 'M22 28.5q-1.6 3-3.6 4.5l3 6.2l7.3 1.2q-2.5-9-6.7-11.9Z'],
  ['Lats', 'M18.5 34.5q-.6 11 2.6 16.5q4 2.5 8.4 1v-10.4l-8.6-1.3Z'],
  ['Triceps', 'M14.3 34q-3.9 5-3.9 12.8q2.3 1.2 4.2.4q2.5-5.5 2.6-12.5Z'],
  ['Lower Back', 'M21.8 52.8q4 1.7 7.7 1v8q-4.5-2.8-8.8-2.3Z'],
  ['Glutes', 'M20.3 61q5-.8 9.2 3v10q-6 2.5-10.5-.5q-.9-6.5 1.3-12.5Z'],
  ['Abductors', 'M18.8 60.8q-2.6 5-2.3 12l1.5.5q-.1-7 1.5-11.8Z'],
  ['Hamstrings', 'M19 75.5q5 2 9.6.5q.3 9-2.1 17q-2.7-1.6-5 0q-2.7-8-2.5-17.5Z'],
  ['Calves', 'M21.2 95.5q-3.2 6-1.6 14q2.6 3 5.4 0q2.6-8 1-14q-2.4-1.6-4.8 0Z'],
  [null, 'M21 112.5l.8 10.5h2.4l.9-10.5q-2 1.5-4.1 0Z'],
]

/** Below this width in pixels there is room only for the muscle that counts. */
const SMALL = 100
const ZOOM = 2
/** Below this one, on the cards of phones, one figure fits between the badges in the upper corners. */
const NARROW = 200

/** In narrow pictures the figure that shows the muscle stands alone; in small ones it is drawn larger around it. */
function closeUp(muscle: string | null): string {
  const find = (shapes: Shape[]) => shapes.find(([name]) => name === muscle)?.[1]
  // The front shows no more of the traps than their edge.
  const front = muscle === 'Traps' ? undefined : find(FRONT)
  const path = front ?? find(BACK)
  if (!path) return ''
  const top = Number(/^M[\d.]+ ([\d.]+)/.exec(path)![1])
  const move = `translate(${124 - 30 * ZOOM}px,${70 - (top + 7) * ZOOM}px) scale(${ZOOM})`
  const [shown, hidden] = front ? ['front', 'back'] : ['back', 'front']
  const alone = `.${hidden}{display:none}.${shown}{transform:translate(132px,6px)}`
  return `<style>@media(max-width:${NARROW}px){${alone}}@media(max-width:${SMALL}px){.${shown}{transform:${move}}}</style>`
}

/**
 * Which muscles an exercise trains, on a figure seen from the front and from behind. It stands on any ground, and right
 * of the middle: cards have a badge in the upper left corner.
 */
export function muscleMap(primary: string[], secondary: string[]): string {
  const canonical = (muscles: string[]) => muscles.map((muscle) => canonicalTaxonomyValue('muscle', muscle))
  const [main, helping] = [canonical(primary), canonical(secondary)]
  const colour = (muscle: string | null) => {
    if (muscle && main.includes(muscle)) return 'fill="#d2391d"'
    if (muscle && helping.includes(muscle)) return 'fill="#e58a70"'
    return 'fill="#a8a099" fill-opacity=".42"'
  }
  // One path for each colour: a browser builds a document for every picture, and a search brings twenty at once.
  const half = (shapes: Shape[]) =>
    [...groupBy(shapes, ([muscle]) => colour(muscle))]
      .map(([fill, alike]) => `<path d="${alike.map(([, path]) => path).join('')}" ${fill}/>`)
      .join('')
  const figure = (name: string, shapes: Shape[], x: number) =>
    `<g class="${name}" transform="translate(${x} 6)">${half(shapes)}<g transform="matrix(-1 0 0 1 60 0)">${half(shapes)}</g></g>`
  const figures = figure('front', FRONT, 98) + figure('back', BACK, 151)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 248 140">${closeUp(main[0] ?? null)}${figures}</svg>`
}

/** Where the picture of an exercise is: its muscles are its name. */
export const musclePictureUrl = (primary: string[], secondary: string[]): string =>
  `/api/exercise-pictures/${[primary, secondary].map((muscles) => muscles.map(taxonomySlug).join('.')).join('-')}`

const YEAR = 365 * 24 * 60 * 60

route('GET', '/exercise-pictures/:muscles', 'anyone', ({ params }) => {
  const [primary, secondary = []] = params.muscles!.split('-').map((part) => part.split('.'))
  return new Response(muscleMap(primary!, secondary), {
    headers: { 'content-type': 'image/svg+xml', 'cache-control': `public, max-age=${YEAR}, immutable` },
  })
})
