// @vitest-environment jsdom
import userEvent from '@testing-library/user-event'
import { beforeAll, expect, test } from 'vitest'
import { ignoreStrayPresses } from './strayPresses'

// Sends made-up clicks and held keys through the window listeners that are put up once here, and
// checks which of them still reach the page. Those listeners run in the capture phase, so a press
// that is taken away never gets to the handlers on the body or the buttons. What they remember of
// the last press goes on from one case to the next, as in a real page.
beforeAll(ignoreStrayPresses)

const PAGE = `
  <ul><li><button id="first">Remove</button></li><li><button id="second">Remove</button></li>
    <li><button id="third">Remove</button></li></ul>
  <label id="label" for="box">Vegan</label><input id="box" type="checkbox">
  <form><button id="send" type="submit">Send</button></form>
  <div role="dialog" data-state="closed"><button id="closing">Save</button></div>
  <button id="folded" data-state="closed">More</button>
  <article><p id="card">A card that opens by a click anywhere</p></article>`

interface Case {
  name: string
  /** The number after the name tells which click of a run it is; a key gives 0. */
  clicks: string[]
  /**
   * The ids of the clicks that got through, in order; one that is missing here was taken away.
   */
  heard: string[]
  /** What stands after the first click where it was made; without it, the same as before. */
  below?: string
  /**
   * Makes both clicks taps: they then count as a double by time and distance, even with a click
   * count of 1.
   */
  touch?: boolean
}

test('a second press counts only where somebody means it', () => {
  document.body.innerHTML = PAGE
  const byId = (id: string) => document.getElementById(id)!
  let heard: string[] = []
  document.body.addEventListener('click', (event) => {
    heard.push((event.target as Element).id)
    // Keeps the form from being sent, and the label from clicking its field by itself: the case
    // sends that click.
    event.preventDefault()
  })
  const cases: Case[] = [
    { name: 'again and again', clicks: ['first 1', 'first 2', 'first 3'], heard: ['first', 'first', 'first'] },
    { name: 'the next row, which has moved up', clicks: ['first 1', 'second 2'], below: 'second', heard: ['first'] },
    { name: 'the next row, on purpose', clicks: ['first 1', 'second 1'], below: 'second', heard: ['first', 'second'] },
    { name: 'row after row', clicks: ['first 1', 'second 2', 'third 3'], below: 'third', heard: ['first', 'third'] },
    {
      name: 'on and on, until it has gone',
      clicks: ['first 1', 'first 2', 'card 3'],
      below: 'card',
      heard: ['first', 'first'],
    },
    { name: 'the button close to it', clicks: ['first 1', 'second 2'], heard: ['first', 'second'] },
    { name: 'the card behind a menu', clicks: ['first 1', 'card 2'], below: 'card', heard: ['first'] },
    { name: 'a button over the card that opened it', clicks: ['card 1', 'first 2'], below: 'first', heard: ['card'] },
    { name: 'a button, after a click beside it', clicks: ['card 1', 'first 2'], heard: ['card', 'first'] },
    { name: 'a double tap', clicks: ['first 1', 'card 1'], below: 'card', touch: true, heard: ['first'] },
    { name: 'two taps on one button', clicks: ['first 1', 'first 1'], touch: true, heard: ['first', 'first'] },
    { name: 'a form that is sent', clicks: ['send 1', 'send 2'], heard: ['send'] },
    { name: 'a dialog that is closing', clicks: ['closing 1', 'closing 0'], heard: [] },
    { name: 'something folded', clicks: ['folded 1'], heard: ['folded'] },
    {
      name: 'a label and its field',
      clicks: ['label 1', 'box 1', 'label 2', 'box 2'],
      heard: ['label', 'box', 'label', 'box'],
    },
  ]
  // In "row after row", the second click is stray because "third" now stands where "first" was.
  // The third click is the third of its run and on a button like the last one, so it is heard.
  for (const [at, { name, clicks, heard: expected, below, touch }] of cases.entries()) {
    heard = []
    // jsdom has no layout, so the case says what is under the pointer.
    document.elementFromPoint = () => byId(below ?? clicks[0]!.split(' ')[0]!)
    for (const click of clicks) {
      const [id, detail] = click.split(' ')
      // Cases lie 100 px apart, beyond the 30 px of a double tap, so the first tap of a case never
      // pairs with the last of the case before.
      const event = { bubbles: true, cancelable: true, detail: Number(detail), clientX: at * 100 }
      // Only this event tells touch from mouse, so it has to come before the click.
      byId(id!).dispatchEvent(new PointerEvent('pointerdown', { ...event, pointerType: touch ? 'touch' : 'mouse' }))
      byId(id!).dispatchEvent(new MouseEvent('click', event))
    }
    expect(heard, name).toEqual(expected)
  }
})

test('Enter, held down, removes one row and not those after it', async () => {
  document.body.innerHTML = '<button>A</button><button>B</button><button>C</button>'
  for (const button of document.querySelectorAll('button')) {
    button.addEventListener('click', () => {
      // Looked up before the removal, since a removed button has no sibling.
      const next = button.nextElementSibling as HTMLElement | null
      button.remove()
      next?.focus()
    })
  }
  document.querySelector('button')!.focus()
  // The first keydown removes A and moves the focus to B. The four repeats then arrive at B, where
  // the key did not go down, and are taken away.
  await userEvent.keyboard('{Enter>5/}')
  expect(document.body.textContent).toBe('BC')
  await userEvent.keyboard('{Enter}')
  expect(document.body.textContent).toBe('C')
})

test('a control that stays where it is goes on as long as its key is held', async () => {
  document.body.innerHTML = '<button>More</button>'
  let presses = 0
  document.querySelector('button')!.addEventListener('click', () => presses++)
  document.querySelector('button')!.focus()
  // All five keydowns have the same target, so none is taken away.
  await userEvent.keyboard('{Enter>5/}')
  expect(presses).toBe(5)
})
