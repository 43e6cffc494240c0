import { type ClientRow, clients, memberships, users } from '../../../accounts'
import { route } from '../../../app'
import { asyncJob } from '../../../jobs'
import { hasMail, sendMail } from '../../../mail'
import { mayHearOf, urlIn } from '../../../push'
import { siteUrl } from '../../../settings'
import { collection, type Row, type Store } from '../../../store'
import { isMailed } from '../../forms/copies'
import { formSubmissions, forms, type SubmissionRow } from '../../forms/records'

/*
 * Mails to coaches for whom somebody has filled in a form. They are written when they are sent: by then the answers may be
 * gone, or the coach.
 */

interface OwedMail extends Row {
  user_id: string
  submission_id: string
  /** Set once the mail server has failed: when it is tried again, and since when. */
  again?: { at: string; since: string }
}

const owedMails = collection<OwedMail>('form_mails', { parent: 'user_id', key: 'submission_id' })

/** What somebody has sent, as notices and mails tell it. */
export function submissionTold(store: Store, submission: SubmissionRow, client: ClientRow | null) {
  const { id, form_id, email } = submission
  const form = store.get(forms, form_id)
  const { name, category } = form ?? { name: submission.form_name, category: submission.form_category }
  const page = category === 'check_in' ? '/check-ins' : `/forms/${encodeURIComponent(form_id)}/builder`
  return {
    form: name,
    sender: client?.full_name ?? (category === 'lead' ? 'New lead' : email || 'Anonymous'),
    isCheckIn: category === 'check_in',
    /** Where the answers are read. */
    url: `${page}?submission=${encodeURIComponent(id)}`,
    isMailed: hasMail() && (!form || isMailed(form)),
  }
}

export const oweMail = (store: Store, user_id: string, { id }: SubmissionRow) =>
  store.insert(owedMails, { user_id, submission_id: id })

route('GET', '/form-mails', () => ({ are_sent: hasMail() }))

const FIRST_PAUSE_MS = 60_000
/** After a day it is no news. */
const WORTH_READING_MS = 24 * 3600_000

export const sendFormMails = asyncJob<OwedMail>({
  name: 'Mails of submitted forms',
  everySeconds: 5,
  sideBySide: true,
  due: ({ store, now }) => store.list(owedMails).filter(({ again }) => !again || again.at <= now.toISOString()),
  each: async ({ store, now }, owed) => {
    // Out of the list before the wait: the next round must not send it a second time.
    store.remove(owedMails, owed.id)
    const mail = mailFor(store, owed)
    if (!mail || (await sendMail(mail)) !== 'send_failed') return
    const since = owed.again?.since ?? now.toISOString()
    const waitMs = Math.max(FIRST_PAUSE_MS, now.getTime() - Date.parse(since))
    const at = new Date(now.getTime() + waitMs)
    if (at.getTime() - Date.parse(since) > WORTH_READING_MS) return
    store.insert(owedMails, { ...owed, again: { at: at.toISOString(), since } })
  },
})

function mailFor(store: Store, { user_id, submission_id }: OwedMail) {
  const submission = store.get(formSubmissions, submission_id)
  const client = submission?.client_id ? store.get(clients, submission.client_id) : null
  const member = submission && store.first(memberships, { org_id: submission.org_id, user_id })
  if (!member || client === undefined || !mayHearOf(store, member, client, 'checkin')) return undefined
  const { sender, form, url } = submissionTold(store, submission, client)
  const link = siteUrl() + urlIn(store, user_id, submission.org_id, url)
  return {
    to: store.must(users, user_id).email,
    subject: `${sender}: ${form}`,
    text: `${sender}: “${form}” was filled in.\n\nRead the answers:\n${link}\n\nThe settings of the form say whether you get these mails.\n`,
  }
}
