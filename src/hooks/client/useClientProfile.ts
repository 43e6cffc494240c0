import { toast } from '@/hooks/toast'
import { changesSince } from '@/lib/base/objects'
import { clientChanged } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'
import { useChangeClient, useClientRecord } from './useClientRecord'

type ProfileField = 'full_name' | 'email' | 'phone' | 'height_cm' | 'date_of_birth' | 'gender'

/** Who a client is, field by field: each is saved by itself. */
export function useClientProfile(clientId: string) {
  const { client, isError, refetch } = useClientRecord(clientId)
  const { mutateAsync } = useChangeClient(clientId, {
    words: { failed: 'Not saved' },
    onChanged: () => {
      toast.success('Profile updated', { id: 'client-profile' })
      // Lists name the client, and the energy calculator starts from the body details.
      return clientChanged(clientId)
    },
  })
  return {
    client,
    isFailed: client === undefined && isError,
    reload: refetch,
    /** `seen` is what stood in the field when it was opened. */
    save: (field: ProfileField, value: Client[ProfileField], seen: Client[ProfileField] = client?.[field]) =>
      mutateAsync(changesSince<Partial<Client>>({ [field]: seen }, { [field]: value })),
  }
}
