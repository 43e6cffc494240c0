/** Under this and their ids the browser keeps messages that the server may not have yet. */
export const UNSENT_PREFIX = 'chat-unsent:'
