/** The mark above the sign-up form, and what it is for. */
export function SignUpHeader({ children }: { children: string }) {
  return (
    <>
      <div className="flex items-center gap-2.5">
        <span
          aria-hidden="true"
          className="grid size-9 place-items-center rounded-card bg-primary font-semibold text-lg text-primary-foreground"
        >
          K
        </span>
        <h1 className="font-semibold text-title">Kalvoro</h1>
      </div>
      <p className="mt-2 wrap-anywhere text-muted-foreground">{children}</p>
    </>
  )
}
