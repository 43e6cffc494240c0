/** Where anybody can fill in a form. The page itself belongs to another application. */
export const publicFormLink = (formId: string, origin: string) => `${origin}/forms/public/${encodeURIComponent(formId)}`

/** What a coach pastes into their website. Blanks at the ends of lines included, it is as older sites have it. */
export const formEmbedCode = (formId: string, origin: string) =>
  [
    '<iframe ',
    `  src="${publicFormLink(formId, origin)}" `,
    '  width="100%" ',
    '  height="600" ',
    '  frameborder="0"',
    '  style="border-radius: 8px; box-shadow: 0 2px 10px rgba(0,0,0,0.1);"',
    '></iframe>',
  ].join('\n')
