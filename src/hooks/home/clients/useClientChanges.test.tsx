// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { changeStatus } from './useClientChanges'

test('of several clients one message tells how many were changed, and one how many were not', async () => {
  const { owner, anna, boris } = practice()
  await renderWithServer(owner, <p />)
  expect(await changeStatus('pause', [anna.id, 'deleted', boris.id, 'gone'])).toEqual(['deleted', 'gone'])
  await screen.findByText('Failed to pause 2 clients')
  expect(screen.getAllByText(/paused$/).map((message) => message.textContent)).toEqual(['2 clients paused'])
})
