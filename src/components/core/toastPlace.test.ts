/*
 * Checks placeToasts with plain numbers, so no page has to be drawn. Each row sets out a window
 * and the corner expected for the same stack of toasts, 350 wide and 44 high.
 */
import { expect, test } from 'vitest'
import { type Box, placeToasts, type Surroundings } from './toastPlace'

const box = (left: number, top: number, right: number, bottom: number): Box => ({ left, top, right, bottom })
/**
 * Centred on the page and not the window: (240 + 1280 - 350) / 2 = 585. The foot is 720 - 16 =
 * 704.
 */
const desk = { screen: box(0, 0, 1280, 720), page: box(240, 0, 1280, 720), pinned: [] }
const phone = { screen: box(0, 0, 390, 844), page: box(0, 0, 390, 844), pinned: [] }
const tabBar = box(0, 780, 390, 844)
/**
 * Above the tab bar toasts end at 780 - 8 = 772 and begin at 728, which just clears this button's
 * foot at 712.
 */
const addButton = box(318, 656, 374, 712)

test.each<[string, Surroundings, { left: number; bottom: number }]>([
  ['centred beside the rail', desk, { left: 585, bottom: 704 }],
  ['above a bulk bar', { ...desk, pinned: [box(400, 652, 1120, 696)] }, { left: 585, bottom: 644 }],
  ['not lifted by a chat beside them', { ...desk, pinned: [box(240, 640, 560, 720)] }, { left: 585, bottom: 704 }],
  ['between the tab bar and the add button', { ...phone, pinned: [addButton, tabBar] }, { left: 20, bottom: 772 }],
  [
    'above all of bar, button and tab bar',
    { ...phone, pinned: [addButton, box(12, 670, 310, 768), tabBar] },
    { left: 20, bottom: 648 },
  ],
  ['below a small dialog', { ...desk, dialog: box(384, 200, 896, 520) }, { left: 465, bottom: 704 }],
  ['beside a tall dialog', { ...desk, dialog: box(384, 16, 896, 704) }, { left: 914, bottom: 704 }],
  ['above a bottom sheet', { ...phone, dialog: box(0, 400, 390, 844) }, { left: 20, bottom: 392 }],
  [
    'above the buttons of a dialog that fills the screen',
    { ...phone, dialog: phone.screen, pinned: [box(0, 770, 390, 844)] },
    { left: 20, bottom: 762 },
  ],
])('toasts stand %s', (_, surroundings, place) => {
  expect(placeToasts({ width: 350, height: 44 }, surroundings)).toEqual(place)
})
