// @vitest-environment jsdom
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { useDeleteContentItem, useUploadContentFiles } from './useContentChanges'

vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: { id: 7 } }) }))

afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
)

/** A server that refuses the requests which `refuses` names, by method and path. */
function serve(refuses: (request: string, count: number) => boolean) {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (url: string, { method }: RequestInit) => {
    const request = `${method} ${url.replace('/api', '')}`
    asked.push(request)
    const count = asked.filter((one) => one === request).length
    if (refuses(request, count)) return Response.json({ message: 'No' }, { status: 500 })
    return Response.json({ success: true, data: { id: String(count), path: `content/${count}` } })
  })
  return asked
}

test('a file whose deletion is refused keeps its bytes', async () => {
  const file = { type: 'file' as const, id: 'f', storagePath: 'content/guide.pdf' }
  const { result } = renderHook(useDeleteContentItem, { wrapper })
  const refused = serve((request) => request === 'DELETE /content-files/f')
  await expect(result.current.mutateAsync(file)).rejects.toThrow('No')
  expect(refused).toEqual(['DELETE /content-files/f'])

  const allowed = serve(() => false)
  await result.current.mutateAsync(file)
  expect(allowed).toEqual(['DELETE /content-files/f', 'DELETE /media/content/guide.pdf'])
})

test('when the second of three files fails, the first stays and shows, and the third is not sent', async () => {
  const asked = serve((request, count) => request === 'POST /media/upload' && count === 2)
  const refreshed = vi.spyOn(queryClient, 'invalidateQueries')
  const progress: [number, number][] = []
  const { result } = renderHook(useUploadContentFiles, { wrapper })
  const files = ['a', 'b', 'c'].map((name) => new File([name], `${name}.txt`, { type: 'text/plain' }))
  const onProgress = (index: number, percent: number) => progress.push([index, percent])
  await expect(result.current.mutateAsync({ files, folderId: null, onProgress })).rejects.toThrow('No')
  expect(asked).toEqual(['POST /media/upload', 'POST /content-files', 'POST /media/upload'])
  expect(progress).toEqual([
    [0, 0],
    [0, 80],
    [0, 100],
    [1, 0],
  ])
  expect(refreshed).toHaveBeenCalledWith({ queryKey: ['content-files'] })
})
