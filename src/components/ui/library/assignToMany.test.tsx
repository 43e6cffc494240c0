// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { ScheduleWorkoutsDialog } from '@/components/exercises/templates/ScheduleWorkoutsDialog'
import { AssignProgramsDialog } from '@/components/program/library/AssignProgramsDialog'
import { assignPlansToClients } from '@/hooks/client-nutrition/assignNutritionPlan'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useSupplementTemplateActions } from '@/hooks/meals/useSupplementTemplateActions'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { AssignToClientsModal } from './AssignToClientsModal'

interface Given extends DialogProps {
  /** Templates of all kinds, as the server has them. */
  items: any[]
}

/**
 * No list of templates surrounds the dialog here, so there is no selection to drop and clear does
 * nothing.
 */
const SupplementsDialog = ({ items, ...dialog }: Given) => {
  const { assign } = useSupplementTemplateActions({ clear: () => {} })
  return <AssignToClientsModal {...dialog} right={null} onAssign={(clientIds) => assign(clientIds, items)} />
}

/**
 * Returns the promise of the assignment, so the dialog can wait for it and learn of a failure.
 */
const MealPlansDialog = ({ items, ...dialog }: Given) => {
  const orgId = useOrgId()!
  const give = (clientIds: string[]) => assignPlansToClients(orgId, items, clientIds)
  return <AssignToClientsModal {...dialog} right={null} onAssign={give} />
}

/**
 * For each kind: the dialog, the path and fields that create a template, and under given the
 * request whose answer gets lost, followed by the path that lists what a client has.
 */
const LIBRARIES = {
  supplements: {
    Dialog: SupplementsDialog,
    template: ['/supplement-plans', { supplements_json: [] }],
    given: ['POST /supplement-plans', (id: string) => `/clients/${id}/supplement-plans`],
  },
  'meal plans': {
    Dialog: MealPlansDialog,
    template: [
      '/nutrition-plans',
      { plan_type: 'text', status: 'published', content_json: { days: [], notes: 'Eat' } },
    ],
    given: ['POST /clients/:id/nutrition-plans', (id: string) => `/clients/${id}/nutrition-plans`],
  },
  workouts: {
    Dialog: (props: Given) => <ScheduleWorkoutsDialog {...props} onAssigned={() => {}} />,
    template: ['/workout-sessions', {}],
    given: ['POST /client-sessions', (id: string) => `/clients/${id}/client-sessions`],
  },
  programs: {
    Dialog: (props: Given) => <AssignProgramsDialog {...props} onAssigned={() => {}} />,
    template: ['/programs', {}],
    given: ['POST /programs/:id/assign', (id: string) => `/client-plans?client_id=${id}`],
  },
} as const

/**
 * Holds the dialog's state outside the dialog, so one mounted instance is closed and opened again,
 * as on a real page.
 */
function Opener({ kind, items }: { kind: keyof typeof LIBRARIES; items: unknown[] }) {
  const dialog = useDialog()
  const { Dialog } = LIBRARIES[kind]
  return (
    <>
      <button type="button" onClick={() => dialog.show()}>
        Open
      </button>
      <Dialog {...dialog.props} items={items} />
    </>
  )
}

test.each(Object.keys(LIBRARIES) as (keyof typeof LIBRARIES)[])(
  '%s that were given to many are there once, when some answers got lost and all is given again',
  async (kind) => {
    const { owner, orgId, anna, boris } = practice()
    const { template, given } = LIBRARIES[kind]
    const items = []
    // Created one after another, so items[1] is certain to be the second template.
    for (const name of ['First', 'Second'])
      items.push((await owner.post(template[0], { org_id: orgId, name, ...template[1] })).data)
    const countsOf = () => Promise.all([anna, boris].map(async ({ id }) => (await owner.get(given[1](id))).data.length))
    // Counts are compared with this baseline, since a client may already have some.
    const before = await countsOf()

    await renderWithServer(owner, <Opener kind={kind} items={items} />)
    // Waiting for the dialog to vanish makes sure one round is over before the next begins, and
    // shows that it closes even when an answer was lost.
    const giveToBoth = async () => {
      await userEvent.click(screen.getByRole('button', { name: 'Open' }))
      await userEvent.click(await screen.findByText('Anna Berg'))
      await userEvent.click(screen.getByText('Boris Dahl'))
      await userEvent.click(screen.getByRole('button', { name: 'Assign (2 clients)' }))
      await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
    }
    // A program is assigned through a path with its own id, so there the second program is singled
    // out; for the other kinds it is Boris.
    const heardAgain = network.loseAnswer(given[0], kind === 'programs' ? items[1].id : boris.id)
    await giveToBoth()
    heardAgain()
    await giveToBoth()
    // Two templates per client make 2 more, although they were given twice: a client who had 0 now
    // has 2, not 4.
    expect(await countsOf()).toEqual(before.map((count) => count + 2))
    // Nothing is open any more: who gives it now wants it a second time.
    await giveToBoth()
    // The round before was answered in full, so this one counts as a new wish and adds another 2
    // for each client.
    expect(await countsOf()).toEqual(before.map((count) => count + 4))
  },
)
