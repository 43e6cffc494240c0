import { SignInField } from './SignInField'

/** A password that somebody chooses, typed twice. What was typed goes through `newPasswordError`. */
export function NewPasswordFields({ label, autoFocus }: { label: string; autoFocus?: boolean }) {
  const password = { type: 'password', autoComplete: 'new-password' }
  return (
    <>
      <SignInField {...password} label={label} name="password" placeholder="Min. 8 characters" autoFocus={autoFocus} />
      <SignInField {...password} label="Confirm password" name="repeated" placeholder="Repeat password" />
    </>
  )
}
