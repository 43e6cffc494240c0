// @vitest-environment jsdom
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { BrandingSettingsTab } from './BrandingSettingsTab'

// Three layers have to survive here: what the server held before the reset, the unsaved name, and
// the words written between reset and undo.
test('"Undo" after a reset brings back the brand, what was typed before and what a colleague saved; words written since stay', async () => {
  const { owner, orgId } = practice()
  const address = `/organizations/${orgId}/branding-settings`
  await owner.put(address, { brand_name: 'Northside', primary_color: '#0ea5e9', welcome_message: 'Hello' })
  await renderWithServer(owner, <BrandingSettingsTab orgId={orgId} />)
  const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label)
  await screen.findByLabelText('Brand name')
  fireEvent.change(field('Brand name'), { target: { value: 'Southside' } })
  // Goes straight to the server, so the open form still holds the old colour. Only an undo that
  // reads the server again can show #111111.
  await owner.put(address, { primary_color: '#111111' })

  fireEvent.click(screen.getByRole('button', { name: 'Reset to Kalvoro' }))
  const undo = await screen.findByRole('button', { name: 'Undo' })
  expect([field('Brand name').value, field('Welcome message').value]).toEqual(['', ''])
  // Written before the undo is clicked, so it has to win over the "Hello" that the undo restores.
  fireEvent.change(field('Welcome message'), { target: { value: 'Welcome' } })
  fireEvent.click(undo)
  await waitFor(() => expect(field('Brand name').value).toBe('Southside'))
  expect([field('Primary colour').value, field('Welcome message').value]).toEqual(['#111111', 'Welcome'])
  // The undo restores the stored brand only; "Southside" and "Welcome" are back in the form but
  // still unsaved, so the server keeps "Northside" and "Hello" until the save below.
  const stored = { brand_name: 'Northside', primary_color: '#111111', welcome_message: 'Hello' }
  expect((await owner.get(address)).data).toMatchObject(stored)

  fireEvent.click(screen.getByRole('button', { name: 'Save branding' }))
  await screen.findByText('Branding saved. Clients see it on their next refresh.')
  const saved = { ...stored, brand_name: 'Southside', welcome_message: 'Welcome' }
  expect((await owner.get(address)).data).toMatchObject(saved)
})
