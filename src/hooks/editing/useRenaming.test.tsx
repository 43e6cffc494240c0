// @vitest-environment jsdom
import { useMutation } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { useRenaming } from './useRenaming'

function Name({ save }: { save: (name: string) => Promise<void> }) {
  const [name, setName] = useState('Upper body')
  // Mutations that share a scope run one after another, so a second rename waits until the first
  // has its answer.
  const { mutateAsync } = useMutation({
    scope: { id: 'name' },
    mutationFn: save,
    // The button keeps the old name until the save has succeeded, so the second test can open the
    // field on 'Upper body' again while 'Uper body' is still on its way.
    onSuccess: (_, typed) => setName(typed),
    meta: { unreported: 'The field comes back' },
  })
  const renaming = useRenaming((_, typed) => mutateAsync(typed))
  return renaming.id ? (
    <InlineRenameInput value={name} {...renaming.field} />
  ) : (
    <button type="button" onClick={() => renaming.start('workout')}>
      {name}
    </button>
  )
}

it('brings a name back that could not be saved, until it is', async () => {
  let isOffline = true
  const save = () => (isOffline ? Promise.reject(new Error('No connection')) : Promise.resolve())
  await renderWithServer(practice().owner, <Name save={save} />)
  fireEvent.click(screen.getByRole('button', { name: 'Upper body' }))
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Άνω κορμός 💪' } })
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Enter' })

  // The save failed, so `name` is still 'Upper body'; this text can only come from the `draft`
  // with which the failed commit opened the field again.
  const again = await screen.findByDisplayValue('Άνω κορμός 💪')
  isOffline = false
  fireEvent.keyDown(again, { key: 'Enter' })
  expect(await screen.findByRole('button', { name: 'Άνω κορμός 💪' })).toBeDefined()
})

it('sends a name that is corrected back while the screen still shows it', async () => {
  const sent: string[] = []
  let answer = () => {}
  const answered = new Promise<void>((resolve) => {
    answer = resolve
  })
  // `push` returns the new length: the first name sent gives 1 and hangs until `answer` is called,
  // later ones succeed at once.
  const save = (name: string) => (sent.push(name) === 1 ? answered : Promise.resolve())
  await renderWithServer(practice().owner, <Name save={save} />)
  const open = () => fireEvent.click(screen.getByRole('button', { name: 'Upper body' }))
  const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } })
  const leave = () => fireEvent.blur(screen.getByRole('textbox'))

  open()
  type('Uper body')
  leave()
  // A look at the name takes nothing back.
  open()
  leave()
  open()
  // React reports no change when an input is set to the text it already holds, so the detour
  // through an empty text makes 'Upper body' count as typed.
  type('')
  type('Upper body')
  leave()
  answer()
  await waitFor(() => expect(sent).toEqual(['Uper body', 'Upper body']))
  await waitFor(() => expect(screen.getByRole('button', { name: 'Upper body' })).toBeDefined())
})

it('takes back no name that somebody else gives while the field is only open', async () => {
  const onCommit = vi.fn()
  const field = (value: string) => <InlineRenameInput value={value} onCommit={onCommit} onCancel={() => {}} />
  const { rerender } = render(field('Upper body'))
  // The name changes under the open field without any typing, so the blur must not send back the
  // 'Upper body' it was opened with.
  rerender(field('Upper A'))
  fireEvent.blur(screen.getByRole('textbox'))
  expect(onCommit).not.toHaveBeenCalled()
})
