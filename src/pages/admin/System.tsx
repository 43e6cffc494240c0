/*
 * Loads the state of the server and passes it to SystemReport, with a short line on its runtime as
 * the subtitle.
 */
import { useQuery } from '@tanstack/react-query'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { AdminQuery } from '@/components/admin/kit/AdminQuery'
import { operatorPage } from '@/components/admin/operatorPage'
import { SystemReport } from '@/components/admin/system/SystemReport'
import { systemStatusQuery } from '@/lib/admin/cache'
import type { SystemStatus } from '@/lib/admin/records'

/** The health of the server, read again every minute. */
export default operatorPage(function System() {
  const query = useQuery(systemStatusQuery())
  return (
    <AdminLayout title="System" subtitle={query.data && runtimeOf(query.data.app)}>
      <AdminQuery query={query} what="The state of the system">
        {(status) => <SystemReport status={status} />}
      </AdminQuery>
    </AdminLayout>
  )
})

function runtimeOf({ runtime, laravel, php, env, debug }: SystemStatus['app']) {
  // Both versions must be known, or the general runtime text is used instead.
  const versions = laravel && php ? `Laravel ${laravel}, PHP ${php}` : runtime
  // Empty parts are dropped so that no stray comma remains. Laravel 11, PHP 8.3 and the env
  // 'production' give "Laravel 11, PHP 8.3, production", with " (debug on)" added in debug mode.
  return [versions, env].filter(Boolean).join(', ') + (debug ? ' (debug on)' : '')
}
