import { useState } from 'react'
import { Chip } from '@/components/ui/Chip'
import { useFormsLink } from '@/hooks/client/useFormsLink'
import { usePhoneLayout } from '@/hooks/layout'
import { FilterPill } from '../FilterPill'
import { ClientFilesBrowser } from './ClientFilesBrowser'
import { FormSubmissionsList } from './FormSubmissionsList'

const VIEWS = [
  { key: 'files', label: 'Files' },
  { key: 'forms', label: 'Forms' },
] as const

/** A client's own files, and the forms that they filled in. */
export function ClientDocuments({ clientId, orgId }: { clientId: string; orgId: string }) {
  const isPhone = usePhoneLayout()
  const { link, frame } = useFormsLink(clientId)
  const [view, setView] = useState<'files' | 'forms'>(link ? 'forms' : 'files')
  const [followed, setFollowed] = useState(link)
  if (link !== followed) {
    setFollowed(link)
    if (link) setView('forms')
  }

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
