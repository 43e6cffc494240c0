/*
 * Checks how a failed change is worded and when its toast appears or goes. The wording cases call
 * `failureMessage` directly; the others run mutations through the application's `queryClient`,
 * whose cache reports the failure, with sonner replaced by spies. A toast comes from a timer, so a
 * `catch` on the mutation can take the failure over first. The tests share the client and its
 * memory of failures; only the spies' calls are cleared in between.
 */
import { MutationObserver } from '@tanstack/react-query'
import { toast } from 'sonner'
import { afterEach, expect, test, vi } from 'vitest'
import { ApiError } from './apiError'
import { queryClient } from './cache'
import { failureMessage, Refusal, takeFailure } from './failures'

vi.mock('sonner', () => ({ toast: { error: vi.fn(), dismiss: vi.fn() } }))
afterEach(() => vi.clearAllMocks())

const refused = (message: string) => new ApiError(message, 422, { success: false, message, data: null })
const failed = 'Failed to create tag'

test.each([
  [refused('That name is taken.'), undefined, failed, 'That name is taken.'],
  [refused('<html>Bad gateway</html>'), undefined, failed, undefined],
  [new TypeError('Failed to fetch'), undefined, failed, 'Check the connection and try again.'],
  [new Error('x is undefined'), undefined, failed, undefined],
  [new Refusal('Nobody was reached.'), undefined, failed, 'Nobody was reached.'],
  [refused('That name is taken.'), 'Error', 'Error', `${failed}: That name is taken.`],
  [new TypeError('Failed to fetch'), 'Error', 'Error', `${failed}. Check the connection and try again.`],
  [new Error('x is undefined'), 'Error', 'Error', failed],
])('%s, with the title %s', (error, givenTitle, title, description) =>
  expect(failureMessage(error, { failed, title: givenTitle })).toEqual({ title, description }),
)

/**
 * `onSettled` is awaited before the promise rejects, so a test can hold the rejection back until
 * the toast is up.
 */
const failing = (onSettled?: () => Promise<unknown>) =>
  new MutationObserver(queryClient, {
    // A new error for each call: reports are kept by error object, so taking one over leaves the
    // next to be shown.
    mutationFn: () => Promise.reject(refused('That name is taken.')),
    meta: { failed },
    onSettled,
  }).mutate()

const toastShown = () => vi.waitFor(() => expect(toast.error).toHaveBeenCalled())
const take = (error: unknown) => takeFailure(error, { failed: 'Could not save' })

test('a failure that a form takes over is told there, in the words of the mutation, and not in a toast', async () => {
  expect(await failing().catch(take)).toEqual({ title: failed, description: 'That name is taken.' })
  await failing().catch(() => {})
  await toastShown()
  // Once, not twice: `take` cleared the first failure's timer before it fired.
  expect(toast.error).toHaveBeenCalledExactlyOnceWith(failed, {
    id: expect.any(String),
    description: 'That name is taken.',
  })
})

test('a toast that is up before the form hears of the failure is withdrawn', async () => {
  await failing(toastShown).catch(take)
  await vi.waitFor(() => expect(toast.dismiss).toHaveBeenCalledWith(vi.mocked(toast.error).mock.lastCall?.[1]?.id))
})

test('word of a failure goes once the same change has worked, but not when the next of several has', async () => {
  vi.useFakeTimers()
  const change = (id: string, mutationFn: () => Promise<unknown>) =>
    new MutationObserver(queryClient, { mutationFn, meta: { failed } }).mutate({ id } as never).catch(() => {})
  const refuse = () => Promise.reject(refused('That name is taken.'))
  const accept = async () => {}

  // With the failure at 0, the success of `a` at 100 falls within the 500 ms that `QUICKEST_RETRY`
  // sets, so it only moves the mark to 100. At 2100 `b` succeeds, but its id differs.
  await change('a', refuse)
  await vi.advanceTimersByTimeAsync(100)
  await change('a', accept)
  await vi.advanceTimersByTimeAsync(2000)
  await change('b', accept)
  await vi.advanceTimersByTimeAsync(100)
  expect(toast.error).toHaveBeenCalledOnce()
  expect(toast.dismiss).not.toHaveBeenCalled()

  // Submitted at 2200, later than 100 + 500, so it counts as another try and the toast goes.
  await change('a', accept)
  await vi.advanceTimersByTimeAsync(100)
  expect(toast.dismiss).toHaveBeenCalledWith(vi.mocked(toast.error).mock.lastCall?.[1]?.id)
  vi.useRealTimers()
})
