import { useQuery } from '@tanstack/react-query'
import { clientSubmissionsQuery } from '@/lib/forms/cache'
import type { FormSubmission } from '@/lib/forms/records'

type Id = string | null | undefined

const isCheckIn = (submission: FormSubmission) => submission.form?.category === 'check_in'
const checkIns = (submissions: FormSubmission[]) => submissions.filter(isCheckIn)
const otherForms = (submissions: FormSubmission[]) => submissions.filter((submission) => !isCheckIn(submission))

/** The check-ins that a client has sent, newest first. */
export const useClientCheckIns = (clientId: Id) =>
  useQuery({ ...clientSubmissionsQuery(clientId ?? ''), select: checkIns })

/** What a client has sent beside check-ins. */
export const useClientFormSubmissions = (clientId: Id) =>
  useQuery({ ...clientSubmissionsQuery(clientId ?? ''), select: otherForms })
