/** In the order in which the client's page lists them: the newest first. */
export const threeFiles = ['May', 'June', 'July'].map((month) => ({
  name: `${month}.txt`,
  mimeType: 'text/plain',
  buffer: Buffer.from(`Ferritin in ${month}`),
}))
