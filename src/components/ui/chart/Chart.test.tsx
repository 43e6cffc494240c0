// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { Chart } from './Chart'
import './plots'

/**
 * The row at index 0 is Day 1. Being bare, the chart has no axes that take room from the plot.
 */
function renderWeights(weights: (number | null)[], onSelect?: (row: { day: string }) => void) {
  const data = weights.map((kg, index) => ({ day: `Day ${index + 1}`, kg }))
  const series = [{ kind: 'line', key: 'kg', label: 'Weight' } as const]
  return render(
    <Chart bare label="Weight" height={200} data={data} nameKey="day" series={series} onSelect={onSelect} />,
  )
}

test('a tap, which moves and clicks in one frame, selects the row under the finger', async () => {
  const onSelect = vi.fn()
  const { container } = renderWeights([80, 81, 82], onSelect)
  await expect.poll(() => container.querySelector('.recharts-line-curve')).not.toBeNull()
  // Without a layout, the chart's 100 % are 100 pixels.
  for (const clientX of [90, 10, 50]) {
    // Nothing is awaited between move and click, so the click finds the right row only if the move
    // was handled at once.
    fireEvent.mouseMove(screen.getByLabelText('Weight'), { clientX, clientY: 50 })
    fireEvent.click(screen.getByLabelText('Weight'), { clientX, clientY: 50 })
  }
  // With a margin of 8 on both sides the three points lie at 8, 50 and 92, so 90 is nearest to the
  // third.
  expect(onSelect.mock.calls.map(([row]) => row.day)).toEqual(['Day 3', 'Day 1', 'Day 2'])
})

test('a value that no line reaches is a dot, and a chart without values says so', async () => {
  // 80 and 81 share a line, while 82 has null on both sides.
  const { container } = renderWeights([80, 81, null, 82, null])
  await expect.poll(() => container.querySelectorAll('circle').length).toBe(1)

  renderWeights([null, null])
  expect(screen.getByText('No data yet')).toBeTruthy()
})
