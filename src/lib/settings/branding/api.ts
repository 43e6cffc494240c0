/*
 * Sends an organisation's branding, subdomain and custom domain to the server and hands back the
 * data of each answer. Pictures take two steps: `uploadBrandingAsset` gives a URL, which then has
 * to go through `saveBrandingSettings` as the logo or favicon.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { apiGet, apiPost, apiPostForm, apiPut, path } from '@/lib/core/request'
import type { BrandingAsset, BrandingChanges, BrandingSettings, DomainVerification, SubdomainCheck } from './records'

export const fetchBrandingSettings = async (orgId: string) =>
  (await apiGet<BrandingSettings>(path`/organizations/${orgId}/branding-settings`)).data

export const saveBrandingSettings = async (orgId: string, changes: ChangeSince<BrandingChanges>) =>
  (await apiPut<BrandingSettings>(path`/organizations/${orgId}/branding-settings`, changes)).data

/** `undo_id` brings back the brand there was. */
export const resetBrandingSettings = async (orgId: string) =>
  (await apiPost<BrandingSettings & { undo_id?: string }>(path`/organizations/${orgId}/branding-settings/reset`)).data

/** Stores a picture. Nobody sees it before its URL is saved. */
export async function uploadBrandingAsset(orgId: string, kind: BrandingAsset, file: File): Promise<string> {
  const form = new FormData()
  form.set('kind', kind)
  form.set('file', file)
  // Only the URL comes back; the settings record isn't part of this answer.
  return (await apiPostForm<{ url: string }>(path`/organizations/${orgId}/branding-settings/asset`, form)).data.url
}

/**
 * The answer's `subdomain` is the name as the server read it, which may differ from the text
 * passed in.
 */
export const checkSubdomain = async (orgId: string, subdomain: string) =>
  (await apiGet<SubdomainCheck>(path`/organizations/${orgId}/subdomain/check`, { subdomain })).data

export const saveSubdomain = async (orgId: string, subdomain: string | null) =>
  (
    await apiPut<{ subdomain: string | null; url: string | null }>(path`/organizations/${orgId}/subdomain`, {
      subdomain,
    })
  ).data

/**
 * The answer holds just the three domain fields, so it can't replace a whole `BrandingSettings`
 * record; lay it over the one at hand.
 */
export const saveCustomDomain = async (orgId: string, customDomain: string | null) =>
  (
    await apiPut<Pick<BrandingSettings, 'custom_domain' | 'custom_domain_status' | 'dns'>>(
      path`/organizations/${orgId}/domain`,
      { custom_domain: customDomain },
    )
  ).data

export const verifyCustomDomain = async (orgId: string) =>
  (await apiGet<DomainVerification>(path`/organizations/${orgId}/domain/verify`)).data
