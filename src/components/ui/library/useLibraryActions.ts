import { useState } from 'react'
import { useItemSender } from '@/hooks/editing/useComposer'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { reportFailure } from '@/lib/core/failures'
import { surely } from '@/lib/core/request'
import type { LibraryCalls, LibraryWords } from './settings'

/** Duplicating, deleting and tagging the items of a library, one or many, each with its message at the end. */
export function useLibraryActions(calls: LibraryCalls, words: LibraryWords) {
  const [busy, setBusy] = useState(false)
  // A copy whose answer was lost may be edited on its own page, and is nobody’s new copy after that.
  const send = useItemSender()

  /** Returns whether it worked. The list is read anew also after a failure: perhaps only the response was lost. */
  async function attempt(action: () => Promise<string>, failed: string): Promise<boolean> {
    try {
      toast.success(await action())
      return true
    } catch (error) {
      reportFailure(error, { failed })
      return false
    } finally {
      void calls.changed()
    }
  }

  async function whileBusy<Result>(work: () => Promise<Result>): Promise<Result> {
    setBusy(true)
    try {
      return await work()
    } finally {
      setBusy(false)
    }
  }

  const duplicate = (id: string) =>
    attempt(async () => {
      await send(() => calls.duplicate(id))
      return `${words.Item} duplicated`
    }, `Failed to duplicate ${words.item}`)

  const remove = (id: string) =>
    attempt(async () => {
      await calls.remove(id)
      return words.deleted ?? `${words.Item} deleted`
    }, `Failed to delete ${words.item}`)

  const duplicateMany = (ids: string[]) =>
    whileBusy(async () => {
      const copies = await send(() => Promise.allSettled(ids.map((id) => surely(() => calls.duplicate(id)))))
      const failed = copies.filter((copy) => copy.status === 'rejected').length
      const made = ids.length - failed
      if (failed === 0) toast.success(`Duplicated ${pluralize(made, words.item)}`)
      else if (made > 0) toast.warning(`Duplicated ${made} of ${ids.length} ${words.item}s, ${failed} failed`)
      else toast.error(words.noneDuplicated?.(failed) ?? `Failed to duplicate ${words.item}s`)
      void calls.changed()
    })

  const removeMany = (ids: string[]) =>
    whileBusy(() =>
      attempt(async () => {
        const { deleted } = await calls.removeMany(ids)
        return `Deleted ${pluralize(deleted, words.item)}`
      }, `Failed to delete ${words.item}s`),
    )

  /** Rejects when it failed: its dialog tells that. */
  async function tagMany(ids: string[], mode: 'add' | 'remove', tagIds: string[]) {
    try {
      await calls.tagMany?.(ids, mode === 'add' ? { addTagIds: tagIds } : { removeTagIds: tagIds })
      toast.success(words.tagged(mode, tagIds.length, ids.length))
    } finally {
      void calls.changed()
    }
  }

  return { busy, duplicate, remove, duplicateMany, removeMany, tagMany }
}
