// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { useDailyLogFieldEditor } from './useDailyLogFieldEditor'

const template = (id: string, ...keys: string[]) => ({
  id,
  fields_json: keys.map((key, index) => metricFieldFromCatalog(key, index)!),
  habits_json: [],
})

function edit(first: ReturnType<typeof template>) {
  const { result, rerender } = renderHook(({ record }) => useDailyLogFieldEditor(record, true), {
    initialProps: { record: first },
  })
  return {
    editor: () => result.current,
    asked: () => result.current.askedItems.map((item) => item.key),
    read: (record: ReturnType<typeof template>) => rerender({ record }),
  }
}

test('what was edited goes over what another tab has saved; another record replaces the list', () => {
  const { editor, asked, read } = edit(template('a', 'sys-steps'))
  read(template('a', 'sys-steps', 'sys-energy'))
  expect(asked()).toEqual(['sys-steps', 'sys-energy'])

  act(() => editor().toggle('sys-weight'))
  read(template('a', 'sys-steps', 'sys-mood'))
  expect([asked(), editor().isDirty]).toEqual([['sys-steps', 'sys-weight', 'sys-mood'], true])

  read(template('b', 'sys-sleep'))
  expect([asked(), editor().isDirty]).toEqual([['sys-sleep'], false])
})

test('what is edited during a save stays unsaved', () => {
  const { editor } = edit(template('a', 'sys-steps'))
  act(() => editor().toggle('sys-weight'))
  editor().buildPayload()
  act(() => editor().toggle('sys-energy'))
  act(() => editor().markSaved())
  expect(editor().isDirty).toBe(true)
  editor().buildPayload()
  act(() => editor().markSaved())
  expect(editor().isDirty).toBe(false)
})

test('a question switched off goes to the end, one switched on joins those asked', () => {
  const { editor, asked } = edit(template('a', 'sys-steps', 'old', 'sys-energy'))
  act(() => editor().toggle('sys-steps'))
  act(() => editor().toggle('sys-steps'))
  expect(asked()).toEqual(['sys-energy', 'sys-steps'])
  act(() => editor().reorder(['sys-steps', 'nobody']))
  expect(asked()).toEqual(['sys-steps', 'sys-energy'])
  act(() => editor().toggle('nobody'))
  expect(asked()).toEqual(['sys-steps', 'sys-energy'])
})
