// @vitest-environment jsdom
import { render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { expect, test } from 'vitest'
import { preloadable } from './preloadable'

test('a component fetched ahead is there at the first render, another one after its placeholder', async () => {
  // Each call makes a component with its own loaded code, so preloading one leaves the other
  // unloaded.
  const greeting = () =>
    preloadable(async () => ({ name }: { name: string }) => <p>Hello {name}</p>)
  const [Ahead, Late] = [greeting(), greeting()]
  await Ahead.preload()
  render(
    <>
      <Suspense fallback="Loading Ada">
        <Ahead name="Ada" />
      </Suspense>
      <Suspense fallback="Loading Ben">
        <Late name="Ben" />
      </Suspense>
    </>,
  )
  expect(screen.getByText('Hello Ada')).toBeTruthy()
  expect(screen.queryByText('Loading Ada')).toBeNull()
  // Even a load that resolves at once does so after the first render, which is why the placeholder
  // shows here and the text has to be awaited.
  expect(screen.getByText('Loading Ben')).toBeTruthy()
  expect(await screen.findByText('Hello Ben')).toBeTruthy()
})
