/*
 * Runs `describeApproval` over a table of features and payloads and compares the complete text of
 * each.
 */
import { expect, test } from 'vitest'
import { describeApproval } from './approvals'

const describe = (feature: string, payload: Record<string, unknown>) =>
  describeApproval({ id: 'a', feature, name: 'Something new', payload })

// The recipe shows the rounding: 512.6 becomes 513, 41.5 becomes 42, and the missing fats become
// 0. In the last row `{"text":"` takes 9 of the 200 characters kept, which leaves room for 191 of
// the 300 letters.
test.each([
  ['draft_reply', { draft: 'Hi!' }, { title: 'Draft reply', body: 'Hi!', editable: 'draft' }],
  ['client_notes', { content: 'Up at 5:30' }, { title: 'Note', body: 'Up at 5:30', editable: 'content' }],
  ['onboarding_digest', { welcome_message: 'Hi!' }, { title: 'Welcome message', body: 'Hi!', editable: 'draft' }],
  [
    'periodization',
    { kind: 'deload', exercise_name: 'Squat', current_load: 100, proposed_load: 80, unit: 'kg', reason: 'Stalled.' },
    { title: 'Deload: Squat', body: '100 kg → 80 kg. Stalled.' },
  ],
  [
    'recipe_macros',
    { per_serving: { calories: 512.6, protein: 30.4, carbs: 41.5 }, off_target: ['Low in fat.', 'Few fibres.'] },
    { title: 'Recipe', body: '513 kcal, P 30 g, C 42 g, F 0 g per serving. Low in fat. Few fibres.' },
  ],
  ['program_draft', { workouts: 4 }, { title: 'Program draft', body: '4 workouts.' }],
  [
    'migration_parse',
    { name: 'Push Pull', unmatched: ['Zercher'], unclear: ['Week 3', 'Rests'], template_id: 't/1' },
    {
      title: 'Push Pull',
      body: '? workouts. Unmatched exercises: Zercher. Unclear: Week 3; Rests',
      link: '/program/edit/t%2F1',
    },
  ],
  ['tomorrow', { text: 'x'.repeat(300) }, { title: 'Something new', body: `{"text":"${'x'.repeat(191)}` }],
])('a suggestion of the kind %s', (feature, payload, expected) => {
  // A program without a template gets a `link` that is undefined; dropping it lets the table leave
  // the key out.
  const { link, ...told } = describe(feature, payload)
  expect(link ? { ...told, link } : told).toEqual(expected)
})
