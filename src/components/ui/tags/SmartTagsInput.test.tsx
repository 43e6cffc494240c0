// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { createTag, listTags, type NewTag } from '@/lib/tags/api'
import type { Tag } from '@/lib/tags/records'
import { SmartTagsInput } from './SmartTagsInput'

vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'o1' } }) }))
// Replaces the functions of the module with empty mocks; `open` gives them their behaviour.
vi.mock('@/lib/tags/api')

// The query client is shared by the tests, so tags cached in one would show up in the next. The
// recorded calls are cleared for the checks that `createTag` was not called.
afterEach(() => {
  cleanup()
  queryClient.clear()
  vi.clearAllMocks()
})

/**
 * Stands in for a form that owns the ids. `<output>` has the role "status", by which `ids()` finds
 * it.
 */
function Record({ allowCreate }: { allowCreate?: boolean }) {
  const [ids, setIds] = useState(['pull'])
  return (
    <>
      <SmartTagsInput category="food" selectedTagIds={ids} onChange={setIds} allowCreate={allowCreate} />
      <output>{ids.join(' ')}</output>
    </>
  )
}

async function open(settings: { allowCreate?: boolean } = {}) {
  const tags = [tag('push'), tag('pull')]
  vi.mocked(listTags).mockImplementation(async () => [...tags])
  vi.mocked(createTag).mockImplementation(async ({ name, color }: NewTag) => {
    // The delay keeps a creation under way long enough for a test to type on before the answer
    // comes.
    await new Promise((done) => setTimeout(done, 150))
    const made = { ...tag(name), color: color ?? null }
    tags.push(made)
    return made
  })
  render(
    <QueryClientProvider client={queryClient}>
      <Record {...settings} />
    </QueryClientProvider>,
  )
  // The pill of "pull" can only appear once the tags are loaded; typing earlier would find no
  // existing names.
  await screen.findByRole('button', { name: 'Remove pull' })
  const field = screen.getByRole<HTMLInputElement>('textbox')
  await userEvent.click(field)
  return { field, ids: () => screen.getByRole('status').textContent }
}

/**
 * The id equals the name, so the expected ids can be read as names.
 */
const tag = (name: string): Tag => ({ id: name, org_id: 'o1', name, color: null, category: 'food', is_system: false })

it('takes the tag of the typed name, and makes none', async () => {
  const { field, ids } = await open()
  await userEvent.type(field, 'Push{Enter}')
  expect([ids(), field.value]).toEqual(['pull push', ''])
  // The tag is already chosen by now, so the name stays in the field and the ids do not change.
  await userEvent.type(field, 'push{Enter}')
  expect([ids(), field.value]).toEqual(['pull push', 'push'])
  expect(createTag).not.toHaveBeenCalled()
})

it('keeps both of two tags made quickly, and what was typed meanwhile', async () => {
  const { field, ids } = await open()
  // Each comma ends a name: two creations overlap while "su" is being typed, and neither answer
  // may drop the other's tag or the "su".
  await userEvent.type(field, ' High protein,Vegan,su')
  await waitFor(() => expect(ids()).toBe('pull High protein Vegan'))
  expect(field.value).toBe('su')
  expect(createTag).toHaveBeenNthCalledWith(1, {
    org_id: 'o1',
    name: 'High protein',
    color: 'bg-emerald-500',
    category: 'food',
  })
})

it('a name whose tag could not be made stands in the field again', async () => {
  const { field, ids } = await open()
  // Applies to one call only and goes before the behaviour set in `open`.
  vi.mocked(createTag).mockRejectedValueOnce(new Error('no connection'))
  await userEvent.type(field, 'Vegan{Enter}')
  await waitFor(() => expect(field.value).toBe('Vegan'))
  expect(ids()).toBe('pull')
})

it('takes the last tag away with Backspace in the empty field', async () => {
  const { field, ids } = await open()
  // Nine key events of one held key: three delete "abc", and the other six meet an empty field as
  // repeats, which must not remove a tag.
  await userEvent.type(field, 'abc{Backspace>9/}')
  expect(field.value).toBe('')
  expect(ids(), 'held down to clear the field').toBe('pull')
  // The first press removes "pull"; the second finds nothing left to remove.
  await userEvent.type(field, '{Backspace}{Backspace}')
  expect(ids()).toBe('')
})

it('makes no tag where that is not allowed', async () => {
  const { field } = await open({ allowCreate: false })
  await userEvent.type(field, 'New{Enter}')
  expect(createTag).not.toHaveBeenCalled()
  expect(field.value).toBe('New')
  expect(screen.queryByText(/^Create/)).toBeNull()
})

it('offers its list to the keyboard, and typing goes on in the field afterwards', async () => {
  const { field, ids } = await open()
  // "pu" fits both tags, but "pull" is already chosen, so Enter in the list takes "push".
  await userEvent.keyboard('pu{ArrowDown}{Enter}{Escape}')
  expect(ids()).toBe('pull push')
  expect(screen.queryByRole('listbox')).toBeNull()
  expect(document.activeElement).toBe(field)
})

it('keeps the cursor in the field when a tag is clicked in the list', async () => {
  const { field } = await open()
  await userEvent.click(screen.getByRole('option', { name: 'push' }))
  // Goes to whatever has the focus, so the text arrives in the field only if the click left the
  // focus there.
  await userEvent.keyboard('legs')
  expect(field.value).toBe('legs')
})
