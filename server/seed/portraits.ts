import { blend, type Colour, makePng } from './madeFiles'
import type { Person } from './people'
import { Random } from './random'

const SIZE = 128

const hex = (...colours: number[]) => colours.map((rgb): Colour => [rgb >> 16, (rgb >> 8) & 255, rgb & 255])
const GROUNDS = hex(0xcfe3ee, 0xf3dfc1, 0xd5e8d4, 0xe6d9ee, 0xf4d6d0)
const SHIRTS = hex(0x2f5d8a, 0xb5483a, 0x2e7058, 0x3b3a42, 0xd9a036)
const SKINS = hex(0xf5d0b5, 0xe8b994, 0xcf9a70, 0xa06c48)
const HAIRS = hex(0x2b211c, 0x5a3a24, 0x8a4b26, 0xc79a52)
const GREY_HAIR: Colour = [176, 174, 170]
const DARK: Colour = [48, 36, 32]

/** Its centre and its two radii, in pixels. */
type Ellipse = [x: number, y: number, across: number, down: number, colour: Colour]

/** A profile picture as PNG: head and shoulders, made of ellipses. The same person always gets the same one. */
export function makePortrait(person: Person): Uint8Array {
  const random = new Random(`portrait ${person.name}`)
  const { wall, skin, hair, shirt } = coloursOf(person, random)
  const backToFront: Ellipse[] = [
    person.gender === 'female' ? [64, 64, 33, 44, hair] : [64, 47, 27, 26, hair],
    [64, 136, 52, 42, shirt],
    [64, 88, 11, 17, blend(skin, DARK, 0.12)],
    [64, 59, 24, 29, skin],
    [random.whole(58, 70), 35, 21, 11, hair],
    // The smile is what the second ellipse leaves of the first.
    [64, 72, 9, 6, blend(skin, DARK, 0.6)],
    [64, 69, 11, 6, skin],
    [55, 58, 2.5, 3, DARK],
    [73, 58, 2.5, 3, DARK],
  ]
  return paint(SIZE, SIZE, wall, backToFront)
}

/** The colours in which a person is drawn. */
export function coloursOf({ name, age }: Person, random = new Random(`portrait ${name}`)) {
  const [wall, skin] = [random.pick(GROUNDS), random.pick(SKINS)]
  const hair = age >= 50 ? GREY_HAIR : random.pick(HAIRS)
  return { wall, skin, hair, shirt: random.pick(SHIRTS) }
}

const paint = (width: number, height: number, ground: Colour, backToFront: Ellipse[]) =>
  makePng(width, height, (x, y) =>
    backToFront.reduce((below, ellipse) => blend(below, ellipse[4], coverage(ellipse, x, y)), ground),
  )

/** How much of a pixel lies inside, from 0 to 1, so that edges are smooth. */
function coverage([centreX, centreY, across, down]: Ellipse, x: number, y: number) {
  const inside = (1 - Math.hypot((x - centreX) / across, (y - centreY) / down)) * Math.min(across, down)
  return Math.min(Math.max(inside + 0.5, 0), 1)
}
