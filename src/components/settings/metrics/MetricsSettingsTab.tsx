/*
 * Lists an organization's metrics by category and lets coaches create, edit and delete them. The
 * tab owns the state its parts share: the chosen category, the id of the open editor and the
 * values of the new metric. Opening another row or category goes through one leave scope, which
 * can first ask about unsaved words. Saves and deletes run as mutations here, and their success
 * closes the editor. The rows and the form report back through callbacks.
 */
import { Layers, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SectionPicker } from '@/components/ui/SectionPicker'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useOrg } from '@/hooks/core/useOrg'
import { useDeleteOrgMetric, useOrgMetrics, useUpdateOrgMetric } from '@/hooks/daily-data/useOrgMetrics'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { useKeptItems } from '@/hooks/editing/useKeptItems'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import type { ChangeSince } from '@/lib/base/objects'
import { METRIC_CATEGORY_LABELS, METRIC_CATEGORY_ORDER, type MetricEdit, NEW_METRIC } from '@/lib/settings/metrics'
import { ReadOnlyNote } from '../ReadOnlyNote'
import { MetricIcon } from './MetricIcon'
import { MetricSettingsRow } from './MetricSettingsRow'
import { NewMetricForm } from './NewMetricForm'

/** Every metric that forms, daily logs and charts use. */
export function MetricsSettingsTab({ orgId }: { orgId: string }) {
  const isPhone = usePhoneLayout()
  // Without this role the create button is disabled, the rows lose their actions, and a note says
  // who may make changes.
  const { isCoach } = useOrg()
  const { data, isError, error, refetch, isFetching } = useOrgMetrics(orgId)
  const update = useUpdateOrgMetric()
  const remove = useDeleteOrgMetric()
  // The value "all" is no metric category but stands for the unfiltered list.
  const [category, setCategory] = useState('all')
  const [isCreating, setIsCreating] = useState(false)
  // Lives here and not in the form, which is unmounted when closed, so a half-filled metric is
  // still there when the form opens again.
  const [newMetric, setNewMetric] = useState(NEW_METRIC)
  // A single id means that at most one editor is open, and null means none.
  const [editedId, setEditedId] = useState<string | null>(null)
  // Another metric or category takes the place of the open editor.
  const editor = useLeaveScope()
  // The category changes inside the callback, so it stays as it is if the user chooses to go on
  // editing.
  const openCategory = (chosen: string) => editor.leave(() => setCategory(chosen))

  // The test names the metric under edit as the one to keep in the list. Before the first load
  // there is no data, and the empty array lets the counts and filters below run.
  const metrics = useKeptItems(data, ({ id }) => id === editedId) ?? []
  const countOf = (wanted: string) => metrics.filter((metric) => metric.category === wanted).length
  // Empty categories are left out, except custom, which is offered even at 0. With three sleep
  // metrics and no others, the choices are all, sleep and custom, counting 3, 3 and 0. The counts
  // come from the full list, so picking a category doesn't change them.
  const choices = [
    { value: 'all', label: `All (${metrics.length})`, icon: <Layers /> },
    ...METRIC_CATEGORY_ORDER.filter((value) => value === 'custom' || countOf(value) > 0).map((value) => ({
      value: value as string,
      label: `${METRIC_CATEGORY_LABELS[value]} (${countOf(value)})`,
      icon: <MetricIcon category={value} />,
    })),
  ]
  const shown = category === 'all' ? metrics : metrics.filter((metric) => metric.category === category)

  // Closes the editor only if it still belongs to this metric. If a request for one metric ends
  // after another has been opened, the id no longer matches and the newer editor stays.
  const close = (id: string) => setEditedId((open) => (open === id ? null : open))

  // A failed update rejects at the await, so the editor stays open and no success message appears.
  // The rejection has to reach MetricEditor, which catches it and unlocks its fields. Catching it
  // here without throwing again would close the editor over a failed save.
  async function save(id: string, updates: ChangeSince<MetricEdit>) {
    await update.mutateAsync({ id, orgId, updates })
    close(id)
    toast.success('Metric updated')
  }

  // The loading and error texts depend on missing data, so a failed refetch leaves a list that is
  // already loaded in place. Edit on the row that is already open does nothing, which spares the
  // user a question about leaving it. A delete closes the editor after success, so a failed one
  // leaves it open.
  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap items-end justify-between gap-3">
        <div className="min-w-0 flex-1 basis-64">
          {/* On a phone the section's own bar says it. */}
          <h2 className="font-semibold text-subtitle phone:sr-only">Metrics</h2>
          <p className="text-dense text-muted-foreground">
            Manage all metrics used across the app: rename, change input types, and create custom metrics
          </p>
        </div>
        <Button disabled={!isCoach || !data} aria-expanded={isCreating} onClick={() => setIsCreating(!isCreating)}>
          <Plus />
          Create Metric
        </Button>
      </div>
      {!isCoach && <ReadOnlyNote>Only coaches, admins and the owner can change metrics.</ReadOnlyNote>}
      {isCreating && (
        <NewMetricForm
          orgId={orgId}
          metrics={data ?? []}
          values={newMetric}
          onChange={setNewMetric}
          onClose={() => setIsCreating(false)}
        />
      )}
      {isPhone ? (
        <SectionPicker title="Metric categories" items={choices} value={category} onChange={openCategory} />
      ) : (
        <Tabs value={category} onValueChange={openCategory}>
          <TabsList className="h-auto flex-wrap touch:h-auto *:h-8 touch:*:h-11">
            {choices.map(({ value, label, icon }) => (
              <TabsTrigger key={value} value={value}>
                {icon}
                {label}
              </TabsTrigger>
            ))}
          </TabsList>
        </Tabs>
      )}
      <Card>
        {!data && isError && <LoadFailed what="Metrics" error={error} onRetry={refetch} busy={isFetching} />}
        {!data && !isError && <p className="p-4 text-muted-foreground text-sm">Loading metrics...</p>}
        {data && shown.length === 0 && <p className="p-4 text-muted-foreground text-sm">No metrics in this category</p>}
        <LeaveScopes value={editor.scopes}>
          <ul>
            {shown.map((metric) => (
              <MetricSettingsRow
                key={metric.id}
                metric={metric}
                canEdit={isCoach}
                isEditing={metric.id === editedId}
                onEdit={() => metric.id !== editedId && editor.leave(() => setEditedId(metric.id))}
                onCancel={() => setEditedId(null)}
                onSave={(edit) => save(metric.id, edit)}
                onDelete={() => remove.mutate({ id: metric.id, orgId }, { onSuccess: () => close(metric.id) })}
              />
            ))}
          </ul>
        </LeaveScopes>
      </Card>
      <Card className="p-4 text-muted-foreground text-xs">
        <span className="font-semibold text-foreground">Tip:</span> Changes to metric names and input types apply in
        charts and reports. What clients are asked keeps its words, except for metrics of your own library. Bilateral
        metrics track Left/Right values separately.
      </Card>
    </div>
  )
}
