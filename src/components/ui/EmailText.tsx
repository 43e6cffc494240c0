/** Where an address doesn't fit on one line, the next begins with its "@" rather than with its last letter. */
export function EmailText({ email = '' }: { email?: string }) {
  const at = email.lastIndexOf('@')
  if (at < 0) return email
  return (
    <>
      {email.slice(0, at)}
      <wbr />
      {email.slice(at)}
    </>
  )
}
