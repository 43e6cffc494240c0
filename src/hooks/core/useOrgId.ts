import { useOrg } from './useOrg'

/** The organisation that the coach works in; empty until it is known. */
export const useOrgId = () => useOrg().currentOrg?.id ?? ''
