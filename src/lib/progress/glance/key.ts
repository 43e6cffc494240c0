/** Apart from the queries, so that what changes a client's weeks can say so without loading these. */
export const weekGlanceKey = (clientId?: string) => (clientId ? ['week-glance', clientId] : ['week-glance'])
