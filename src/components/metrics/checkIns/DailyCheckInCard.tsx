/*
 * Shows which daily check-in a client has, with buttons to edit or change it, above the card of
 * the daily data. Three queries feed it: the client's config, the templates of the organisation,
 * which give the config its name, and the client, who decides with the config whether the cycle
 * widget appears. The two dialogs stay mounted and are opened through their own useDialog state.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardList, Pencil, Plus } from 'lucide-react'
import { ClientDailyLogEditor } from '@/components/daily-data/ClientDailyLogEditor'
import { DailyDataCard } from '@/components/daily-data/DailyDataCard'
import { DailyLogAssignDialog } from '@/components/daily-data/DailyLogAssignDialog'
import { CycleWidget } from '@/components/progress/cycle/CycleWidget'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useClientDailyLogConfig, useDailyLogTemplates } from '@/hooks/daily-data/useDailyLog'
import { useDialog } from '@/hooks/useDialog'
import { clientQuery } from '@/lib/client/cache'

interface DailyCheckInCardProps {
  clientId: string
  orgId: string
}

/** What a client is asked every day, and what they answered. */
export function DailyCheckInCard({ clientId, orgId }: DailyCheckInCardProps) {
  const log = useClientDailyLogConfig(clientId)
  const { data: templates } = useDailyLogTemplates(orgId)
  const { data: client } = useQuery(clientQuery(clientId))
  const editor = useDialog()
  const assignment = useDialog()
  // Has three states that the markup keeps apart: undefined while nothing has been loaded, null
  // when no check-in is assigned, and otherwise the config. The assign button waits for one of the
  // last two, so it is not offered before the answer is known.
  const config = log.data

  // Stays undefined while the templates load, and also when the config names a template that is
  // not in the list.
  const template = templates?.find(({ id }) => id === config?.template_id)
  const ownName = config?.is_customized ? 'Custom' : 'Default'
  // A config with a template takes the template's name, or "Custom Template" when that is missing
  // or empty; one without is called "Custom" or "Default". The badge below waits for the templates
  // if there is a template_id, or the fallback would flash up before the real name.
  const name = config?.template_id ? template?.name || 'Custom Template' : ownName
  // Both must hold: the client's gender is female and the config asks the question with the key
  // sys-period-start. Until both queries have data this is false or undefined, and React draws
  // nothing for either.
  const showsCycle = client?.gender === 'female' && config?.fields_json?.some(({ key }) => key === 'sys-period-start')

  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-2">
        {log.isPending && <Spinner />}
        {log.isError && config === undefined && (
          <LoadFailed inline what="The daily check-in" busy={log.isFetching} onRetry={log.refetch} />
        )}
        {config && (
          <>
            {(!config.template_id || templates) && (
              <Badge>
                <ClipboardList />
                {name}
              </Badge>
            )}
            {config.is_customized && <Badge variant="outline">Customized</Badge>}
          </>
        )}
        {config === null && <p className="text-muted-foreground text-sm">No daily check-in assigned</p>}
        {config !== undefined && (
          <div className="ml-auto flex gap-2">
            {config && (
              <Button variant="outline" size="sm" onClick={() => editor.show()}>
                <Pencil />
                Edit
              </Button>
            )}
            <Button variant={config ? 'outline' : 'default'} size="sm" onClick={() => assignment.show()}>
              {config ? (
                'Change'
              ) : (
                <>
                  <Plus />
                  Assign Daily Check-in
                </>
              )}
            </Button>
          </div>
        )}
      </div>
      <DailyDataCard clientId={clientId} orgId={orgId} />
      {showsCycle && <CycleWidget clientId={clientId} orgId={orgId} />}
      <ClientDailyLogEditor {...editor.props} clientId={clientId} orgId={orgId} />
      <DailyLogAssignDialog
        {...assignment.props}
        orgId={orgId}
        clientId={clientId}
        templateId={config?.template_id ?? undefined}
      />
    </div>
  )
}
