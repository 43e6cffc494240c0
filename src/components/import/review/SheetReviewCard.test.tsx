// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { SheetReviewCard } from './SheetReviewCard'

// The last value of each row says whether the notice is expected. It takes both a disposition that
// needs a client and a missing client name; a template needs nobody, so null is fine there.
test.each([
  ['assign', null, true],
  ['assign', 'Anna Berg', false],
  ['template', null, false],
] as const)(
  'a program to "%s" with %s as its client says that it goes to the library: %s',
  (disposition, client, isSaid) => {
    // The preview holds no programs, so neither a sample nor the exercise list is rendered, and
    // the catalog is not read for a plan.
    const nothing = () => {}
    const { container } = render(
      <SheetReviewCard
        sheet={{ sheet_index: 0, sheet_name: 'Plan', action: 'import', target: 'workout_program', disposition }}
        preview={{ assign_target_label: client }}
        catalog={{ metrics: [] } as never}
        answers={{}}
        onSwitch={nothing}
        onChange={nothing}
        onAnswers={nothing}
      />,
    )
    expect(container.textContent.includes('There is nobody to assign this to')).toBe(isSaid)
  },
)
