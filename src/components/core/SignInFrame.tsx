import type { ReactNode } from 'react'

interface Props {
  /** The mark and name above the card. */
  header: ReactNode
  /** The line under the card. */
  footer?: ReactNode
  children: ReactNode
}

/** The page around the sign-in and sign-up forms. */
export function SignInFrame({ header, footer, children }: Props) {
  return (
    <main className="grid min-h-dvh place-items-center px-4 pt-[max(2rem,var(--safe-top))] pb-[max(2rem,var(--safe-bottom))]">
      <div className="w-full max-w-[380px]">
        <header className="flex flex-col items-center text-center">{header}</header>
        <div className="mt-6 rounded-panel border bg-card p-6 shadow-hairline phone:p-5">{children}</div>
        {footer && <p className="mt-5 text-center text-muted-foreground text-xs">{footer}</p>}
      </div>
    </main>
  )
}
