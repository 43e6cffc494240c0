import { apiDelete, apiGet, apiPost, apiPostForm, path } from '../request'
import type { OnboardingInfo, OnboardingSubmission } from './draft'

export interface OnboardingInvite {
  /** The complete link for the client. */
  url: string
  /** "sent", "no_email", "not_requested", "send_failed", or another word where no mail can be sent. */
  email_status: string
}

/** Makes a link with which a client fills in their own profile, and mails it when asked to. */
export async function createOnboardingInvite(clientId: string, sendEmail = true): Promise<OnboardingInvite> {
  return (await apiPost<OnboardingInvite>(path`/clients/${clientId}/onboarding-invite`, { send_email: sendEmail })).data
}

export const fetchOnboarding = async (token: string) => (await apiGet<OnboardingInfo>(path`/onboard/${token}`)).data

export async function submitOnboarding(token: string, submission: OnboardingSubmission): Promise<void> {
  await apiPost(path`/onboard/${token}`, submission)
}

/** Returns the URL under which the picture is shown. */
export async function uploadOnboardingAvatar(token: string, file: File): Promise<string> {
  const form = new FormData()
  form.append('photo', file)
  return (await apiPostForm<{ avatar_url: string }>(path`/onboard/${token}/avatar`, form)).data.avatar_url
}

export async function deleteOnboardingAvatar(token: string): Promise<void> {
  await apiDelete(path`/onboard/${token}/avatar`)
}
