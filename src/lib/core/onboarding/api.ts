import { apiDelete, apiGet, apiPost, apiPostForm, path } from '../request'
import type { OnboardingInfo, OnboardingSubmission } from './draft'

export const fetchOnboarding = async (token: string) => (await apiGet<OnboardingInfo>(path`/onboard/${token}`)).data

export async function submitOnboarding(token: string, submission: OnboardingSubmission): Promise<void> {
  await apiPost(path`/onboard/${token}`, submission)
}

/** Answers the address under which the picture is shown. */
export async function uploadOnboardingAvatar(token: string, file: File): Promise<string> {
  const form = new FormData()
  form.append('photo', file)
  return (await apiPostForm<{ avatar_url: string }>(path`/onboard/${token}/avatar`, form)).data.avatar_url
}

export async function deleteOnboardingAvatar(token: string): Promise<void> {
  await apiDelete(path`/onboard/${token}/avatar`)
}
