// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useOneAtATime } from './useOneAtATime'

// Two calls in the same tick share one promise, so both fail together though `save` ran once.
test('a double click acts once, and a failed action can be tried again', async () => {
  const save = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('saved')
  const { result } = renderHook(() => useOneAtATime<[], string>(save))

  const clicks = [result.current(), result.current()]
  await expect(Promise.all(clicks)).rejects.toThrow('offline')
  expect(save).toHaveBeenCalledTimes(1)

  // The failure has cleared the running promise, so this call starts `save` anew instead of
  // getting the old error.
  expect(await result.current()).toBe('saved')
  expect(save).toHaveBeenCalledTimes(2)
})
