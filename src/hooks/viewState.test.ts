// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useInView } from './screen/useInView'
import { useCountUp } from './useCountUp'
import { useListSelection } from './useListSelection'
import { usePersistedState } from './usePersistedState'
import { useTableSort } from './useTableSort'

beforeEach(() => localStorage.clear())

it('a selection keeps what a filter hides, and reports only what is shown', () => {
  const { result, rerender } = renderHook(({ ids }) => useListSelection(ids), {
    initialProps: { ids: ['a', 'b', 'c'] },
  })
  act(() => result.current.toggle('c'))
  act(() => result.current.toggle('a'))
  expect(result.current.selectedIdList).toEqual(['c', 'a'])

  rerender({ ids: ['a', 'b'] })
  expect([result.current.selectedCount, result.current.isSelected('c')]).toEqual([1, false])
  act(() => result.current.toggleAll())
  expect(result.current.allSelected).toBe(true)
  act(() => result.current.toggleAll())
  expect(result.current.selectedCount).toBe(0)

  rerender({ ids: [] })
  act(() => result.current.toggleAll())
  expect(result.current.allSelected).toBe(false)
  rerender({ ids: ['a', 'b', 'c'] })
  expect(result.current.selectedIdList).toEqual(['c'])
})

it('a remembered choice survives a stored null, and text that is no JSON', () => {
  const open = (key: string) => renderHook(() => usePersistedState<string | null>(key, 'cards')).result
  expect(open('forms-view').current[0]).toBe('cards')
  expect(localStorage.getItem('forms-view')).toBe('"cards"')

  localStorage.setItem('content-view', 'null')
  expect(open('content-view').current[0]).toBeNull()
  localStorage.setItem('checkins-tab', 'inbox')
  expect(open('checkins-tab').current[0]).toBe('cards')

  const view = open('forms-view')
  act(() => view.current[1]('list'))
  expect(open('forms-view').current[0]).toBe('list')
})

it('a column sorts up, then down, then not at all', () => {
  const { result } = renderHook(() => useTableSort())
  const rows = [
    { name: 'b', place: 1 },
    { name: 'a', place: 2 },
    { name: 'b', place: 3 },
  ]
  const places = () =>
    result.current.sortRows(rows, { name: (a, b) => a.name.localeCompare(b.name) }).map((row) => row.place)
  act(() => result.current.toggleSort('name'))
  expect(places()).toEqual([2, 1, 3])
  act(() => result.current.toggleSort('name'))
  expect(places()).toEqual([1, 3, 2])
  act(() => result.current.toggleSort('name'))
  expect(result.current.sortKey).toBe('')
  act(() => result.current.toggleSort('constructor'))
  expect(result.current.sortRows(rows, {})).toBe(rows)
})

it('a number runs up to its target, and shows 0 as soon as it is switched off', () => {
  vi.useFakeTimers()
  const { result, rerender } = renderHook(({ active }) => useCountUp(1500, active), { initialProps: { active: true } })
  expect(result.current).toBe(0)
  act(() => void vi.advanceTimersByTime(300))
  expect(result.current).toBeGreaterThan(1200)
  expect(result.current).toBeLessThan(1350)
  act(() => void vi.advanceTimersByTime(400))
  expect(result.current).toBe(1500)
  rerender({ active: false })
  expect(result.current).toBe(0)
  vi.useRealTimers()
})

it('an element that has once been in view stays so', () => {
  let report: IntersectionObserverCallback = () => {}
  const disconnect = vi.fn()
  class FakeObserver {
    observe = vi.fn()
    disconnect = disconnect
    constructor(callback: IntersectionObserverCallback) {
      report = callback
    }
  }
  vi.stubGlobal('IntersectionObserver', FakeObserver)
  const scroll = (isIntersecting: boolean) =>
    act(() => report([{ isIntersecting } as IntersectionObserverEntry], {} as IntersectionObserver))
  const element = document.createElement('div')
  const { result, rerender } = renderHook(
    ({ threshold }) => {
      const view = useInView(threshold)
      view.ref.current = element as HTMLDivElement
      return view
    },
    { initialProps: { threshold: 0.2 } },
  )
  rerender({ threshold: 0.5 })
  scroll(false)
  expect(result.current.inView).toBe(false)
  scroll(true)
  scroll(false)
  expect(result.current.inView).toBe(true)
  expect(disconnect).toHaveBeenCalled()
  vi.unstubAllGlobals()
})
