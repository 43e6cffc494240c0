/** Whether an id can be a client's. Sample entries carry others, and nothing can be opened for them. */
export const isClientId = (id: string) => /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i.test(id)
