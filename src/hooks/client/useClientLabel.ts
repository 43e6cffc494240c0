import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { clientsQuery } from '@/lib/client/cache'
import { clientLabel, contactsOfNamesakes } from '@/lib/client/labels'

/** Names clients of whom a record holds nothing but the name, so that one can tell them apart when choosing. */
export function useClientLabel() {
  const { data: clients = [] } = useQuery(clientsQuery(useOrgId()))
  const contacts = useMemo(() => contactsOfNamesakes(clients), [clients])
  return (clientId: string | null, full_name: string) => clientLabel({ id: clientId ?? '', full_name }, contacts)
}
