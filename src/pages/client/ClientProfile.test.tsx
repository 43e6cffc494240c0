// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { OpenClientList } from '@/components/core/OpenClientList'
import { store } from '@/lib/core/browserStorage'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import ClientProfile from './ClientProfile'

test('a client who has another coach by now leaves the clients at hand', async () => {
  const { restricted, orgId, anna, boris } = practice()
  // Both clients are stored before the render, under the key of this user and practice, so that
  // the list starts out with them as if they had been opened earlier.
  const atHand = [anna, boris].map(({ id, full_name: name }) => ({ id, name }))
  store(`open-clients:${restricted.user!.id}:${orgId}`, JSON.stringify(atHand), 'sessionStorage')
  const page = (
    <>
      <OpenClientList collapsed={false} />
      <ClientProfile />
    </>
  )
  await renderWithServer(restricted, page, { path: '/clients/:id', url: `/clients/${boris.id}` })
  await screen.findByText('Client not found')
  // Boris, whose page was not found, has to go while Anna stays: emptying the whole list would
  // pass the first check and fail the second.
  expect(screen.queryByRole('link', { name: 'Boris Dahl' })).toBeNull()
  expect(screen.getByRole('link', { name: 'Anna Berg' })).toBeTruthy()
})
