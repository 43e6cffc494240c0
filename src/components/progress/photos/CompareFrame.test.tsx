// @vitest-environment jsdom
import { act, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { ProgressPhoto } from '@/lib/progress/photos/photoSets'
import { CompareFrame } from './CompareFrame'

test('a photo stays where a quick hand lets go of it', () => {
  // The stub lets a component capture the pointer here, as jsdom does not implement it.
  HTMLElement.prototype.setPointerCapture = vi.fn()
  const onMove = vi.fn()
  const { container } = render(
    <CompareFrame
      photo={{ id: 'a', url: 'https://photos.example/a.jpg', photoSetId: '2026-01-05' } as ProgressPhoto}
      emptyText=""
      pose="Front"
      placement={{ x: 0, y: 0, w: 300, h: 400, pxPerPhotoPx: 1 }}
      frame={{ W: 300, H: 400 }}
      settings={{ lines: false, hideFace: false, background: 0, sizes: {} }}
      onMove={onMove}
      onWheel={vi.fn()}
      onSize={vi.fn()}
    />,
  )
  const area = container.querySelector('img')!
  // React goes by the type of an event, so a mouse event with a pointer's name reaches the pointer
  // handlers.
  const point = (type: string, clientX: number) =>
    area.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX, clientY: 100 }))
  // One act around all four events keeps React from rendering between them.
  act(() => {
    point('pointerdown', 100)
    point('pointermove', 110)
    point('pointermove', 160)
    point('pointerup', 160)
  })
  // From 100 to 160 makes 60 across and 0 down, told once and not per step.
  expect(onMove.mock.calls).toEqual([[60, 0]])
})
