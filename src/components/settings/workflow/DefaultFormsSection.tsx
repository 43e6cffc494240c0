/*
 * Lets the coach pick the daily log template and the four forms that new clients get by default.
 * Templates and forms are loaded by two queries, and each choice writes an id, or null for none,
 * through updateField. While a list is missing, its choices offer just None, and a failed load
 * adds a retry line above them.
 */
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useDailyLogTemplates } from '@/hooks/daily-data/useDailyLog'
import { useForms } from '@/hooks/forms/useForms'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import type { Form } from '@/lib/forms/records'
import { SettingChoice } from '../SettingChoice'
import { GREY_TEXT } from './WorkoutBuilderDefaults'

const NONE = { value: '', label: 'None' }

/** Servers of other versions call an active form "published". */
const isInUse = ({ status }: Form) => ['active', 'published'].includes(status)

/**
 * Limits formChoice to the form settings; the template setting is handled apart, because its
 * options come from the other query.
 */
type FormKey = 'defaultCheckInFormId' | 'defaultIntakeFormId' | 'defaultLeadFormId' | 'defaultFeedbackFormId'

/** What new clients are given when nothing else is chosen. */
export function DefaultFormsSection({ settings, updateField }: OrgSettingsEditing) {
  // The fallback keeps the query supplied with an id when useOrgId yields none.
  const templates = useDailyLogTemplates(useOrgId() || FALLBACK_ORG_ID)
  const forms = useForms()
  // Counts a list that failed before it had any data. A failed refetch leaves the earlier data in
  // use and shows no error here. Retry refetches just the lists found here.
  const failed = [templates, forms].filter((list) => list.isLoadingError)

  // Offers forms of the given categories that are in use and carry no client_id, so a form tied to
  // one client can't become a default for others. Feedback accepts two categories, 'feedback' and
  // 'other'.
  const formChoice = (key: FormKey, label: string, categories: Form['category'][]) => (
    <SettingChoice
      label={label}
      placeholder="Select form..."
      value={settings[key] ?? ''}
      options={[
        NONE,
        ...(forms.data ?? [])
          .filter((form) => categories.includes(form.category) && isInUse(form) && !form.client_id)
          .map(({ id, name }) => ({ value: id, label: name })),
      ]}
      onChange={(id) => updateField(key, id || null)}
    />
  )

  return (
    <>
      {failed.length > 0 && (
        <LoadFailed inline what="Forms and templates" onRetry={() => failed.forEach((list) => void list.refetch())} />
      )}
      <SettingChoice
        label="Daily Log Template"
        placeholder="Select template..."
        value={settings.defaultDailyLogTemplateId ?? ''}
        options={[
          NONE,
          ...(templates.data ?? []).map(({ id, name, is_default }) => ({
            value: id,
            label: is_default ? `${name} ⭐` : name,
          })),
        ]}
        onChange={(id) => updateField('defaultDailyLogTemplateId', id || null)}
      />
      {formChoice('defaultCheckInFormId', 'Check-in Form', ['check_in'])}
      {formChoice('defaultIntakeFormId', 'Intake Form', ['intake'])}
      {formChoice('defaultLeadFormId', 'Lead Capture Form', ['lead'])}
      {formChoice('defaultFeedbackFormId', 'Feedback Form', ['feedback', 'other'])}
      <p className={GREY_TEXT}>
        These defaults are auto-assigned when onboarding new clients. You can override per client.
      </p>
    </>
  )
}
