/*
 * Holds the operator's changes to tax filings, tax profiles and the platform's own tax settings as
 * React Query mutations. Each shows a toast and then returns the cache refresh, so a promise from
 * it keeps the mutation pending. Changes to one organisation's profile pass its id to that
 * refresh; filings and settings refresh without one.
 */
import { useMutation } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import {
  createTaxFiling,
  deleteTaxFiling,
  runTinMatch,
  submitTaxFiling,
  updateTaxFiling,
  updateTaxProfile,
  updateTaxSettings,
  uploadTaxProfileForm,
  uploadTaxSettingsDocument,
} from '@/lib/admin/api'
import { taxChanged } from '@/lib/admin/cache'
import type { TaxFiling } from '@/lib/admin/tax/records'

export const useCreateTaxFiling = () =>
  useMutation({
    mutationFn: createTaxFiling,
    meta: { failed: 'The filing could not be opened' },
    onSuccess: () => {
      toast.success('Filing opened')
      return taxChanged()
    },
  })

export const useUpdateTaxFiling = (id: string) =>
  useMutation({
    // The type is taken from the API function's second parameter, so the two cannot drift apart.
    mutationFn: (changes: Parameters<typeof updateTaxFiling>[1]) => updateTaxFiling(id, changes),
    meta: { failed: 'The filing could not be saved' },
    onSuccess: () => {
      toast.success('Filing saved')
      return taxChanged()
    },
  })

/**
 * Takes the filing rather than its id, because the toast names its form and year after the row has
 * gone.
 */
export const useDeleteTaxFiling = ({ id, form_type, tax_year }: TaxFiling) =>
  useMutation({
    mutationFn: () => deleteTaxFiling(id),
    meta: { failed: 'The filing could not be removed' },
    onSuccess: () => {
      toastDeleted('Filing removed', id, `${form_type} for ${tax_year}`)
      return taxChanged()
    },
  })

export const useSubmitTaxFiling = (id: string) =>
  useMutation({
    mutationFn: () => submitTaxFiling(id),
    meta: { failed: 'The filing could not be submitted' },
    // The answer sits one level down, in result; its message is preferred, and Submitted stands in
    // when that is empty.
    onSuccess: ({ result }) => {
      toast.success(result.message || 'Submitted')
      return taxChanged()
    },
  })

export const useUpdateTaxProfile = (orgId: string) =>
  useMutation({
    // The organisation is fixed by the hook, so a form can only save the profile it was opened
    // for.
    mutationFn: (profile: Parameters<typeof updateTaxProfile>[1]) => updateTaxProfile(orgId, profile),
    // The number that was typed must not stay in memory.
    gcTime: 0,
    meta: { failed: 'The profile could not be saved' },
    onSuccess: () => {
      toast.success('Profile saved')
      return taxChanged(orgId)
    },
  })

export const useUploadTaxForm = (orgId: string) =>
  useMutation({
    mutationFn: (file: File) => uploadTaxProfileForm(orgId, file),
    meta: { failed: 'The form could not be uploaded' },
    onSuccess: () => {
      toast.success('Form uploaded')
      return taxChanged(orgId)
    },
  })

export const useTinMatch = (orgId: string) =>
  useMutation({
    mutationFn: () => runTinMatch(orgId),
    meta: { failed: 'The TIN match could not be run' },
    // A neutral toast, since a request that succeeds may still bring any outcome of the match. The
    // bare status is shown if there is no message.
    onSuccess: ({ status, message }) => {
      toast.info(message || status)
      return taxChanged(orgId)
    },
  })

/**
 * What was typed here is handled like the profile: with a gcTime of 0 the finished mutation is
 * dropped from the cache once no component uses it.
 */
export const useUpdateTaxSettings = () =>
  useMutation({
    mutationFn: updateTaxSettings,
    gcTime: 0,
    meta: { failed: 'The settings could not be saved' },
    onSuccess: () => {
      toast.success('Settings saved')
      return taxChanged()
    },
  })

export const useUploadOwnForm = () =>
  useMutation({
    // The date of signing is null when none is given, and has to be passed explicitly either way.
    mutationFn: ({ file, signedAt }: { file: File; signedAt: string | null }) =>
      uploadTaxSettingsDocument(file, signedAt),
    meta: { failed: 'The document could not be uploaded' },
    onSuccess: () => {
      toast.success('Document uploaded')
      return taxChanged()
    },
  })
