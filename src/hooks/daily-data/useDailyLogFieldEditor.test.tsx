// @vitest-environment jsdom
import { act } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useDailyLogFieldEditor } from './useDailyLogFieldEditor'

const template = (id: string, ...keys: string[]) => ({
  id,
  fields_json: keys.map((key, index) => metricFieldFromCatalog(key, index)!),
  habits_json: [],
})

/**
 * Mounts the editor beside a state that holds its record. `read` swaps that record, as a refetch
 * would.
 */
async function edit(first: ReturnType<typeof template>) {
  const { result } = await renderHookWithServer(practice().owner, () => {
    const [record, read] = useState(first)
    return { editor: useDailyLogFieldEditor(record, true), read }
  })
  return {
    // Getters, because the hook returns a new object on each render and a stored one would go
    // stale.
    editor: () => result.current.editor,
    asked: () => result.current.editor.askedItems.map((item) => item.key),
    read: (record: ReturnType<typeof template>) => act(() => result.current.read(record)),
  }
}

test('what was edited goes over what another tab has saved; another record replaces the list', async () => {
  const { editor, asked, read } = await edit(template('a', 'sys-steps'))
  read(template('a', 'sys-steps', 'sys-energy'))
  expect(asked()).toEqual(['sys-steps', 'sys-energy'])

  act(() => editor().toggle('sys-weight'))
  // The record loses energy and gains mood while weight is only in the edit: energy goes, weight
  // stays and mood is added behind it.
  read(template('a', 'sys-steps', 'sys-mood'))
  expect([asked(), editor().isDirty]).toEqual([['sys-steps', 'sys-weight', 'sys-mood'], true])

  // The id changes from a to b, so there is nothing to merge with and the edit is dropped.
  read(template('b', 'sys-sleep'))
  expect([asked(), editor().isDirty]).toEqual([['sys-sleep'], false])
})

test('what is edited during a save stays unsaved', async () => {
  const { editor } = await edit(template('a', 'sys-steps'))
  act(() => editor().toggle('sys-weight'))
  // This remembers the list with weight only. Energy is switched on afterwards, so the first
  // `markSaved` finds another list and leaves it dirty.
  editor().buildPayload()
  act(() => editor().toggle('sys-energy'))
  act(() => editor().markSaved())
  expect(editor().isDirty).toBe(true)
  editor().buildPayload()
  act(() => editor().markSaved())
  expect(editor().isDirty).toBe(false)
})

test('a question switched off goes to the end, one switched on joins those asked', async () => {
  const { editor, asked } = await edit(template('a', 'sys-steps', 'old', 'sys-energy'))
  act(() => editor().toggle('sys-steps'))
  act(() => editor().toggle('sys-steps'))
  expect(asked()).toEqual(['sys-energy', 'sys-steps'])
  // Unknown keys are ignored, and questions that aren't named follow those that are.
  act(() => editor().reorder(['sys-steps', 'nobody']))
  expect(asked()).toEqual(['sys-steps', 'sys-energy'])
  act(() => editor().toggle('nobody'))
  expect(asked()).toEqual(['sys-steps', 'sys-energy'])
})
