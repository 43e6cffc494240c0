// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useExerciseFavourites } from './useExerciseFavourites'

test('a star that could not be stored goes back, and the coach is told', async () => {
  const { result } = await renderHookWithServer(practice().owner, useExerciseFavourites)
  network.fail('POST /exercises/:id/favourite')
  act(() => result.current.toggleFavourite('squat'))
  // The list is empty before the click too, so an empty list alone would prove nothing: the
  // message shows first that the request went out and failed.
  await screen.findByText('Failed to update favorites')
  await waitFor(() => expect(result.current.favouriteIds).toEqual([]))
})
