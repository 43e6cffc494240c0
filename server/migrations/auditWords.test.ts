import { expect, test } from 'vitest'
import { auditEvents } from '../auditLog'
import { practice } from '../testing'
import { foldAuditWords } from './auditWords'

test('what Łukasz did before is found by what is typed for his name now', async () => {
  const { server, store } = practice()
  const eventOf = (words: string) => store.insert(auditEvents, { origin: 'app', words } as never).id
  const [lukasz, anna] = [eventOf('app/clients.update łukasz o’neil'), eventOf('app/clients.update anna')]
  foldAuditWords(store)
  const found = async (q: string) => {
    const { data } = await server.operator().get(`/admin/audit?q=${encodeURIComponent(q)}`)
    return data.map(({ id }: { id: string }) => id)
  }
  expect(await found('Łukasz O’Neil')).toEqual([lukasz])
  expect(await found("lukasz o'neil")).toEqual([lukasz])
  expect(await found('anna')).toEqual([anna])
})
