import { type RefObject, useLayoutEffect, useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrgId } from '@/hooks/core/useOrgId'
import { type KeptForm, OpenForm } from '@/hooks/editing/keptForm'
import { dialogWork } from '@/hooks/editing/unfinishedWork'
import { useUnfinishedWork } from '@/hooks/editing/useUnfinishedWork'
import { isSameValue } from '@/lib/base/sameValue'
import { UnfinishedWorkDialog } from './RecordEditorDialogs'

interface UnfinishedFormProps {
  form: KeptForm
  title: string
  isDirty: boolean
  /** Gets the way to forget the input once it is saved or given up, which may be after this has gone. */
  forget: RefObject<() => void>
}

/** Keeps what is typed into an open dialog, as an editor's work is kept: a phone may drop the page at any time. */
export function UnfinishedForm({ form, title, isDirty, forget }: UnfinishedFormProps) {
  const userId = String(useAuth().user?.id)
  const orgId = useOrgId()
  const [unfinished] = useState(() => {
    const titled = `${form.subject}:${title}`
    // What is kept for the next opening is the same under each title, such as “Add Client” and “Bulk Add Clients”.
    const names = form instanceof OpenForm ? [titled] : [form.subject, titled]
    return dialogWork<ReturnType<KeptForm['read']>>(userId, orgId, ...names)
  })

  // Before the browser paints: an effect that waits longer would keep once more what was saved and forgotten meanwhile.
  useLayoutEffect(() => {
    forget.current = unfinished.clear
    if (isDirty) unfinished.edited(() => ({ name: title, typed: form.read() }))
    else unfinished.clear()
  })
  const leftWork = useUnfinishedWork(unfinished, {
    isReady: true,
    isShown: ({ typed }) => {
      const shown = form.read()
      return Object.entries(typed).every(([name, value]) => isSameValue(shown[name], value))
    },
    restore: ({ typed }) => form.restore(typed),
  })
  return <UnfinishedWorkDialog {...leftWork} />
}
