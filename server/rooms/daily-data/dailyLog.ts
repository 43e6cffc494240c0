/*
 * Serves two records that share the same four question lists: an organisation's templates and the
 * configuration of a single client. Saving or removing a template keeps the organisation's default
 * in step through setDefaultTemplate. Writing a client's configuration lays the request over the
 * stored row, passes the result to keepWordsOfLog, and stores it with the questions that
 * formerQuestions retains.
 */
import { z } from 'zod'
import { clientOf } from '../../access'
import { route } from '../../app'
import { freeForm } from '../../fields'
import { resource } from '../../resource'
import { keepWordsOfLog } from './answerWords'
import { setDefaultTemplate } from './defaultTemplate'
import { formerQuestions } from './formerQuestions'
import { type ConfigRow, dailyLogConfigs, dailyLogTemplates, type TemplateRow } from './records'

const question = z.looseObject({ key: z.string().min(1) })
const questions = freeForm(200, z.array(question).max(500))
const config = z.looseObject({ options: z.array(z.looseObject({})).nullish() }).nullish()
const logFields = {
  sections_json: freeForm(100, z.array(z.looseObject({}))).default([]),
  fields_json: freeForm(200, z.array(question.extend({ config })).max(500)).default([]),
  habits_json: questions.default([]),
  columns_json: questions.default([]),
}

resource<TemplateRow>({
  path: '/daily-log-templates',
  of: dailyLogTemplates,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the template a name.').max(200),
    description: z.string().max(2000).nullish(),
    is_default: z.boolean().default(false),
    ...logFields,
  }),
  write: 'coach',
  // Compares with the row before the change: a template that loses its star leaves the
  // organisation with no default, while one that never had it leaves the default of another alone.
  afterWrite: ({ id, org_id, is_default }, { store }, before) => {
    if (is_default) setDefaultTemplate(store, org_id, id)
    else if (before?.is_default) setDefaultTemplate(store, org_id, null)
  },
  beforeRemove: ({ org_id, is_default }, { store }) => {
    if (is_default) setDefaultTemplate(store, org_id, null)
  },
})

route('GET', '/clients/:id/daily-log-config', (call) => {
  const client = clientOf(call, call.params.id!)
  return call.store.get(dailyLogConfigs, client.id)
})

const configFields = z.object({
  template_id: z.string().nullable().default(null),
  is_customized: z.boolean().default(false),
  ...logFields,
  column_groups_json: freeForm(100, z.array(z.unknown())).default([]),
  is_active: z.boolean().default(true),
})

/** Replaces what the client is asked. A part that the request leaves out stays as it is. */
route('PUT', '/clients/:id/daily-log-config', 'can_manage_clients', (call) => {
  const client = clientOf(call, call.params.id!)
  const before = call.store.get(dailyLogConfigs, client.id)
  // Later spreads win, so a body with only habits_json keeps the stored fields_json. On the first
  // save there is no row and the schema's defaults fill the gaps. The ids follow the parsed part,
  // so a body can't point the row at another client.
  const config = {
    ...configFields.parse({ ...before, ...call.body }),
    id: client.id,
    client_id: client.id,
    org_id: client.org_id,
    created_at: before?.created_at ?? call.now.toISOString(),
    updated_at: call.now.toISOString(),
  } as unknown as ConfigRow
  keepWordsOfLog(call.store, before, config)
  // The parse drops the stored former lists, which configFields doesn't name, so each write works
  // them out anew from the row before it.
  return call.store.put(dailyLogConfigs, { ...config, ...formerQuestions(call.store, before, config) })
})
