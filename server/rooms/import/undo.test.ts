import { expect, test } from 'vitest'
import { clients, memberships } from '../../accounts'
import { practice } from '../../testing'
import { importer } from '../../testing/imports'
import { exercises } from '../exercises/records'
import { foods } from '../foods/records'
import { formSubmissions, forms } from '../forms/records'
import { metricEntries } from '../metrics/entries'

const list = 'Name,Email,Phone\nPetra Lind,p@x.example,\nOskar Hall,o@x.example,5550101'
const answers = 'Date,Name,What went well?,What was hard?\n2026-01-12,Petra Lind,Walks,Sweets'
const foodList = 'Food,kcal,Protein,Carbs,Fat\nOat bar,400,10,60,12'
const program = 'Day,Exercise,Sets,Reps\nDay 1,Farmer hold,3,8'

test('an undo goes on where a client has another coach by now, and says so', async () => {
  const here = practice()
  const { store, restricted, orgId } = here
  const { review, confirm } = importer({ ...here, owner: { ...restricted, orgId } })
  const job = await confirm(await review('clients.csv', 'Name,Phone\nAnna Berg,5550101\nCleo Fox,5550102'))
  const member = store.first(memberships, { org_id: orgId, user_id: restricted.user!.id })!
  const cleo = store.first(clients, { full_name: 'Cleo Fox' })!
  store.update(memberships, member.id, { assigned_client_ids: [cleo.id] })
  const { undone } = (await restricted.post(`/imports/${job.id}/undo`)).data.result
  expect(undone).toMatchObject({ clients_removed: 1, kept: [expect.stringContaining('Anna Berg')] })
})

test('notes of a list stand among those of the client, and go with the undo', async () => {
  const here = practice()
  const { store, owner, anna } = here
  const { review, confirm } = importer(here)
  const job = await confirm(
    await review('clients.csv', 'Name,Phone,Notes\nAnna Berg,5550101,Asthma\nCleo Fox,5550102,Hip replacement'),
  )
  const cleo = store.first(clients, { full_name: 'Cleo Fox' })!
  const notesOf = async ({ id }: { id: string }) =>
    (await owner.get(`/clients/${id}/notes`)).data.map(({ content }: { content: string }) => content)
  expect([await notesOf(anna), await notesOf(cleo)]).toEqual([['Asthma'], ['Hip replacement']])
  expect((await owner.post(`/imports/${job.id}/undo`)).data.result.undone.kept).toBeUndefined()
  expect([await notesOf(anna), store.get(clients, cleo.id)]).toEqual([[], undefined])
})

test.each([
  ['a list of clients', list, `${list.replace('p@x.example,', 'p@x.example,5550102')}\nInes Duarte,,`],
  ['a list and a diary', list, 'Date,Name,Weight (kg)\n2026-01-12,Petra Lind,68\n2026-01-12,Oskar Hall,88'],
  ['answers', answers, `${answers}\n2026-01-19,Petra Lind,Sleep,Work`],
  ['foods', foodList, `${foodList}\nShake,80,15,2,1`],
  ['a program', program, `${program}\nDay 1,Sled drag,3,8`],
])('what two imports hold of %s goes with the last of them, in any order', async (_, first, second) => {
  for (const isOldFirst of [true, false]) {
    const here = practice()
    const { store, owner, orgId } = here
    const { review, confirm } = importer(here)
    const all = [clients, forms, formSubmissions, foods, exercises, metricEntries]
    const left = () => all.flatMap((of) => store.list(of as typeof clients, { org_id: orgId }).map(({ id }) => id))
    const before = left()
    const older = await confirm(await review('data.csv', first))
    const ofOlder = left()
    const newer = await confirm(await review('data.csv', second))
    const ofBoth = left()
    const undo = async ({ id }: { id: string }) => (await owner.post(`/imports/${id}/undo`)).data.result.undone
    await undo(isOldFirst ? older : newer)
    expect(left()).toEqual(isOldFirst ? ofBoth : ofOlder)
    expect((await undo(isOldFirst ? newer : older)).kept).toBeUndefined()
    expect(left()).toEqual(before)
  }
})
