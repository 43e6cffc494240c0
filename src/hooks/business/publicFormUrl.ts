/** The site that serves the public pages of lead forms. Its default says that this server has none. */
export const publicFormBaseUrl = () =>
  (import.meta.env.VITE_PUBLIC_FORM_URL || `${window.location.origin}/forms/public`).replace(/\/$/, '')
