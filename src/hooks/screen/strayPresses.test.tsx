// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { ignoreStrayPresses } from './strayPresses'

const PAGE = `
  <ul><li><button id="first">Remove</button></li><li><button id="second">Remove</button></li></ul>
  <label id="label" for="box">Vegan</label><input id="box" type="checkbox">
  <form><button id="send" type="submit">Send</button></form>
  <div role="dialog" data-state="closed"><button id="closing">Save</button></div>
  <button id="folded" data-state="closed">More</button>
  <p id="text">Text</p>`

test('a second press counts only where somebody means it', () => {
  ignoreStrayPresses()
  document.body.innerHTML = PAGE
  let heard: string[] = []
  document.body.addEventListener('click', (event) => {
    heard.push((event.target as Element).id)
    event.preventDefault()
  })
  // The number after the name tells which click of a run it is; a key gives 0.
  const cases: [string, string[], string[]][] = [
    ['a button pressed again and again', ['first 1', 'first 2', 'first 3'], ['first', 'first', 'first']],
    ['the next row, which has moved up', ['first 1', 'second 2'], ['first']],
    ['the next row, on purpose', ['first 1', 'second 1'], ['first', 'second']],
    ['a button, after a click beside it', ['text 1', 'first 2'], ['text', 'first']],
    ['a form that is sent', ['send 1', 'send 2'], ['send']],
    ['a dialog that is closing', ['closing 1', 'closing 0'], []],
    ['something folded', ['folded 1'], ['folded']],
    ['a label and its field', ['label 1', 'box 1', 'label 2', 'box 2'], ['label', 'box', 'label', 'box']],
  ]
  for (const [name, clicks, expected] of cases) {
    heard = []
    for (const click of clicks) {
      const [id, detail] = click.split(' ')
      const event = new MouseEvent('click', { bubbles: true, cancelable: true, detail: Number(detail) })
      document.getElementById(id!)!.dispatchEvent(event)
    }
    expect(heard, name).toEqual(expected)
  }
})
