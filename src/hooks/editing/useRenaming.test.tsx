// @vitest-environment jsdom
import { fireEvent, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { useRenaming } from './useRenaming'

function Name({ save }: { save: () => Promise<void> }) {
  const [name, setName] = useState('Upper body')
  const renaming = useRenaming(async (_, typed) => {
    await save()
    setName(typed)
  })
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

  const again = await screen.findByDisplayValue('Άνω κορμός 💪')
  isOffline = false
  fireEvent.keyDown(again, { key: 'Enter' })
  expect(await screen.findByRole('button', { name: 'Άνω κορμός 💪' })).toBeDefined()
})
