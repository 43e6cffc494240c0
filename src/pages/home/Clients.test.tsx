// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'

// The patch has to come before the render, so that the page loads Boris as archived. The pattern
// also pins the singular verb.
test('a search that finds only archived clients says how many', async () => {
  const { owner, boris } = practice()
  await owner.patch(`/clients/${boris.id}`, { status: 'archived' })
  await renderWithServer(owner, '/clients?q=dahl')
  expect(await screen.findByText(/^1 archived client matches\./)).toBeTruthy()
})
