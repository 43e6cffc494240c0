import { useOrg } from './useOrg'

/** The id of the organisation that the coach works in. Empty while it loads, and for a person without one. */
export const useOrgId = () => useOrg().currentOrg?.id ?? ''
