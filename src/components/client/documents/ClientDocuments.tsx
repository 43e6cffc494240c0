/*
 * Switches between a client's files and their submitted forms, starting with the files. A link in
 * the URL can select the forms and scroll the section into view, after which the buttons work as
 * usual. Only the chosen view is mounted, so switching unmounts the other one.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { Chip } from '@/components/ui/Chip'
import { usePhoneLayout } from '@/hooks/layout'
import { scrollWhileLoading } from '@/hooks/screen/scrollWhileLoading'
import { FilterPill } from '../FilterPill'
import { ClientFilesBrowser } from './ClientFilesBrowser'
import { FormSubmissionsList } from './FormSubmissionsList'

/**
 * The const assertion keeps the keys as the literals 'files' and 'forms', which setView requires;
 * plain strings would not type-check.
 */
const VIEWS = [
  { key: 'files', label: 'Files' },
  { key: 'forms', label: 'Forms' },
] as const

/** A client's own files, and the forms that they filled in. Links with `?tab=forms` lead to the forms. */
export function ClientDocuments({ clientId, orgId }: { clientId: string; orgId: string }) {
  const isPhone = usePhoneLayout()
  const [params] = useSearchParams()
  // Another `t` alone is another link.
  const link = params.get('tab') === 'forms' ? `forms ${params.get('t')}` : null
  const [view, setView] = useState<'files' | 'forms'>('files')
  const frame = useRef<HTMLDivElement>(null)

  // Runs on mount and when the link changes, so a view picked by hand stays until then. Going from
  // t=1 to t=2 changes "forms 1" to "forms 2" and runs it again.
  useLayoutEffect(() => {
    if (!link) return
    setView('forms')
    // What scrollWhileLoading returns becomes the effect's cleanup, which React calls before the
    // next run and on unmount.
    return scrollWhileLoading(() => void frame.current?.scrollIntoView({ block: 'center', behavior: 'smooth' }))
  }, [link])

  return (
    <div ref={frame} className="flex flex-col gap-3">
      <div className="flex gap-1.5">
        {VIEWS.map(({ key, label }) =>
          isPhone ? (
            <Chip
              key={key}
              noChevron
              variant={key === view ? 'primary' : 'picker'}
              aria-pressed={key === view}
              onClick={() => setView(key)}
            >
              {label}
            </Chip>
          ) : (
            <FilterPill key={key} pressed={key === view} onClick={() => setView(key)}>
              {label}
            </FilterPill>
          ),
        )}
      </div>
      {view === 'forms' ? (
        <FormSubmissionsList clientId={clientId} />
      ) : (
        <ClientFilesBrowser clientId={clientId} orgId={orgId} />
      )}
    </div>
  )
}
