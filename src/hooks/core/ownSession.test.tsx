// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { useUploadClientFiles } from '@/hooks/client/useClientDocuments'
import { setAuthToken } from '@/lib/core/session'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'

test('what has further steps stops when a colleague signs in at the same browser, and goes on for the same person', async () => {
  const { server, owner, restricted, orgId, anna } = practice()
  const place = { clientId: anna.id, orgId, folderId: null }
  const { result } = await renderHookWithServer(owner, () => useUploadClientFiles(place))
  // Holds the upload's answer back, changes the session meanwhile and then lets the answer
  // through, so that the remaining steps run under the new token.
  const uploadWhileSignsIn = async ({ token }: typeof restricted) => {
    const endWait = network.hold('POST /media/upload')
    const upload = result.current.mutateAsync([new File(['Rest'], 'week.txt')])
    // Turns a rejection into its message at once, so that it is handled before anybody waits for
    // it.
    const outcome = upload.then(
      () => 'stored',
      ({ message }) => message,
    )
    setAuthToken(token!)
    endWait()
    return [await outcome, (await owner.get(`/clients/${anna.id}/files`)).data.length]
  }
  expect(await uploadWhileSignsIn(restricted)).toEqual([expect.stringContaining('Somebody else has signed in'), 0])
  // Another session of the same user: the upload finishes, and its file is the only one stored.
  expect(await uploadWhileSignsIn(server.person(owner.user))).toEqual(['stored', 1])
})
