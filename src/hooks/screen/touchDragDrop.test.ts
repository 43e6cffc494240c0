// @vitest-environment jsdom
import { enableDragDropTouch } from '@dragdroptouch/drag-drop-touch'
import type { DragEvent as ReactDragEvent } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { attachTouchDragDrop, setRowDragImage } from './touchDragDrop'

// Checks when the polyfill for dragging by touch is switched on for a list, and which image a
// dragged row gets. The polyfill is a mock, so what counts is how often it is called and the mark
// that is left in the list's `data-touch-dnd`. The device starts without touch, and a test that
// needs touch asks for it.
vi.mock('@dragdroptouch/drag-drop-touch', () => ({ enableDragDropTouch: vi.fn() }))

const hasTouch = (points: number) => vi.spyOn(navigator, 'maxTouchPoints', 'get').mockReturnValue(points)

// jsdom claims to know touches: make it a desk.
Object.defineProperty(navigator, 'maxTouchPoints', { configurable: true, get: () => 0 })
// The code asks with `in`, so the property has to go; setting it to undefined would still look
// like touch.
Reflect.deleteProperty(window, 'ontouchstart')

afterEach(() => {
  vi.restoreAllMocks()
  // The tests count calls from zero.
  vi.mocked(enableDragDropTouch).mockReset()
})

function list() {
  const element = document.createElement('ul')
  document.body.append(element)
  return element
}

it('switches dragging by touch on once for each list, and only on devices with touch', async () => {
  const element = list()
  await attachTouchDragDrop(element)
  expect(element.dataset.touchDnd).toBeUndefined()

  hasTouch(5)
  // The first call marks the list as loading before it waits for the import, so the second one
  // returns at once.
  await Promise.all([attachTouchDragDrop(element), attachTouchDragDrop(element)])
  await attachTouchDragDrop(element)
  expect(enableDragDropTouch).toHaveBeenCalledOnce()
  expect(element.dataset.touchDnd).toBe('on')
})

it('leaves a list that is gone alone, and tries again after a failure', async () => {
  hasTouch(5)
  const gone = list()
  const attaching = attachTouchDragDrop(gone)
  // Removed while the import is still awaited: the list is checked again after it.
  gone.remove()
  await attaching
  expect(enableDragDropTouch).not.toHaveBeenCalled()

  const element = list()
  vi.mocked(enableDragDropTouch).mockImplementationOnce(() => {
    throw new Error('not loaded')
  })
  await attachTouchDragDrop(element)
  expect(element.dataset.touchDnd).toBeUndefined()
  await attachTouchDragDrop(element)
  expect(element.dataset.touchDnd).toBe('on')
})

it('drags the whole row under a finger, held where it was touched', () => {
  const row = list()
  row.dataset.row = ''
  row.getBoundingClientRect = () => ({ left: 10, top: 20 }) as DOMRect
  const handle = row.appendChild(document.createElement('span'))
  const setDragImage = vi.fn()
  const drag = {
    nativeEvent: new Event('dragstart'),
    currentTarget: handle,
    clientX: 15.4,
    clientY: 12,
    dataTransfer: { setDragImage },
  }
  setRowDragImage(drag as unknown as ReactDragEvent, '[data-other]')
  expect(setDragImage).not.toHaveBeenCalled()
  setRowDragImage(drag as unknown as ReactDragEvent, '[data-row]')
  // 15.4 - 10 is rounded to 5; 12 - 20 is negative and becomes 0.
  expect(setDragImage).toHaveBeenCalledWith(row, 5, 0)
})
