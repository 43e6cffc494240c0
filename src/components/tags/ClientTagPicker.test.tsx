// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import type { Tag } from '@/lib/tags/records'
import { ClientTagPicker } from './ClientTagPicker'

// The query client is shared by the tests, so its cache is emptied for the next one to fetch its
// tags again. Unmounting comes first, while the picker still has its data.
afterEach(() => {
  cleanup()
  queryClient.clear()
})

const tag = (id: string, name: string) => ({ id, name, color: null, category: 'client' }) as Tag

/**
 * Renders the picker inside a menu and returns what came out of it: the bodies sent, and the spies
 * for toggles, new tags and keys that reached the menu. A tag id missing from `states` counts as
 * unchecked.
 */
function open(states: Record<string, boolean | 'some'>) {
  const sent: unknown[] = []
  const tags = [tag('all', 'All'), tag('part', 'Part'), tag('none', 'None')]
  vi.stubGlobal('fetch', async (_url: string, { method, body }: RequestInit) => {
    // Reading gives the three tags. Any other request is recorded and answered with the same new
    // tag, whatever name it sent.
    if (method === 'GET') return Response.json({ data: tags })
    sent.push(JSON.parse(String(body)))
    return Response.json({ data: tag('new', 'VIP') })
  })
  const onToggle = vi.fn()
  const onCreated = vi.fn()
  const onMenuKey = vi.fn()
  render(
    <QueryClientProvider client={queryClient}>
      <div role="menu" tabIndex={-1} onKeyDown={onMenuKey}>
        <ClientTagPicker orgId="org" checked={(id) => states[id] ?? false} onToggle={onToggle} onCreated={onCreated} />
      </div>
    </QueryClientProvider>,
  )
  return { sent, onToggle, onCreated, onMenuKey }
}

test('a tag that only some clients hold is added to all; one that all hold is removed', async () => {
  const { onToggle } = open({ all: true, part: 'some' })
  for (const name of ['All', 'Part', 'None']) await userEvent.click(await screen.findByRole('checkbox', { name }))
  expect(onToggle.mock.calls.map(([one, add]) => [one.id, add])).toEqual([
    ['all', false],
    ['part', true],
    ['none', true],
  ])
  // `checked` answers from the fixed `states`, so the clicks above have not changed what the boxes
  // show.
  expect(screen.getByRole('checkbox', { name: 'Part' }).getAttribute('aria-checked')).toBe('mixed')
})

test('the arrow keys walk the tags and the field, and only Left on a tag reaches the menu around', async () => {
  const { onMenuKey } = open({})
  await userEvent.click(await screen.findByRole('checkbox', { name: 'All' }))
  // The stops are All, Part, None and the field. Up from All (0) gives -1, which is the field;
  // Left is kept there for the text cursor. Two times Down then goes from 3 to 0 and on to 1,
  // which is Part.
  await userEvent.keyboard('{ArrowUp}{ArrowLeft}')
  expect(document.activeElement).toBe(screen.getByPlaceholderText('New tag...'))
  await userEvent.keyboard('{ArrowDown}{ArrowDown}')
  expect(document.activeElement).toBe(screen.getByRole('checkbox', { name: 'Part' }))
  expect(onMenuKey).not.toHaveBeenCalled()
  await userEvent.keyboard('{ArrowLeft}')
  expect(onMenuKey).toHaveBeenCalledOnce()
})

// Each row holds the title, the keys typed, the tags to be created and the toggles expected.
// 'none' has to find the tag 'None' in spite of its case.
test.each([
  ['a new name is made a tag', 'VIP', 1, 0],
  ['the name of a tag is that tag', 'none', 0, 1],
  ['a name given up by Escape is dropped', 'VIP{Escape}', 0, 0],
  ['a name that was entered is not made twice', 'VIP{Enter}', 1, 0],
])('when it closes, %s', async (_, keys, created, toggled) => {
  const { sent, onCreated, onToggle } = open({})
  await screen.findByRole('checkbox', { name: 'All' })
  await userEvent.type(screen.getByPlaceholderText('New tag...'), keys)
  // Unmounting stands for the menu closing: it runs the picker's effect cleanup, which takes up a
  // name still in the field.
  cleanup()
  await waitFor(() => expect(onCreated).toHaveBeenCalledTimes(created))
  expect(sent).toHaveLength(created)
  expect(onToggle).toHaveBeenCalledTimes(toggled)
})

test('a new tag is made by its trimmed name, and the menu around hears no typing', async () => {
  const { sent, onCreated, onMenuKey } = open({})
  await screen.findByRole('checkbox', { name: 'All' })
  const field = screen.getByPlaceholderText('New tag...')
  // Blanks alone send nothing and stay in the field, so the next typing makes '   VIP ', which is
  // trimmed at both ends.
  await userEvent.type(field, '   {Enter}')
  expect(sent).toEqual([])
  await userEvent.type(field, 'VIP {Enter}')
  await waitFor(() => expect(onCreated).toHaveBeenCalled())
  expect(sent).toEqual([{ org_id: 'org', name: 'VIP', category: 'client' }])
  expect((field as HTMLInputElement).value).toBe('')
  expect(onMenuKey).not.toHaveBeenCalled()
})
