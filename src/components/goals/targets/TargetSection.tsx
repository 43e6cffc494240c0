import type { ReactNode } from 'react'
import type { Fold } from '@/components/goals/fold'
import { FoldToggle, RowHint, SectionTitleRow } from '@/components/ui/FoldSection'
import type { Tone } from '@/components/ui/tones'
import { usePhoneLayout } from '@/hooks/layout'

interface TargetSectionProps {
  icon: ReactNode
  tone: Tone
  label: string
  /** What the section holds, while it is folded. */
  summary: string
  fold?: Fold
  /** Buttons at the end of the header, also of a folded section. */
  actions?: ReactNode
  /** The one button that a phone has room for. */
  phoneAction?: ReactNode
  /** On the desk the body is only hidden while folded, so that a dialog of its own can open from the header. */
  keepsBody?: boolean
  children: ReactNode
}

/** One section of the phase card: nutrition goal, daily targets, habits… */
export function TargetSection(props: TargetSectionProps) {
  const { icon, tone, label, summary, fold, actions, phoneAction, keepsBody = false, children } = props
  const isPhone = usePhoneLayout()
  const isOpen = fold?.open ?? true
  if (isPhone) {
    return (
      <section aria-label={label}>
        <SectionTitleRow
          icon={icon}
          tone={tone}
          label={label}
          summary={summary}
          open={fold?.open}
          onToggle={fold?.onToggle}
          action={phoneAction}
        />
        {isOpen && <div className="pb-2">{children}</div>}
      </section>
    )
  }
  return (
    <section aria-label={label}>
      <header className="flex min-h-11 flex-wrap items-center gap-x-2 py-1">
        {fold && <FoldToggle {...fold} />}
        <span className="flex text-muted-foreground [&_svg]:size-4">{icon}</span>
        <h3 className="shrink-0 font-semibold text-heading">{label}</h3>
        {!isOpen && (
          <RowHint title={summary} className="flex-1 basis-8">
            {summary}
          </RowHint>
        )}
        <div className="-mr-2.5 ml-auto flex shrink-0 items-center">{actions}</div>
      </header>
      {(isOpen || keepsBody) && (
        <div hidden={!isOpen} className="pb-3">
          {children}
        </div>
      )}
    </section>
  )
}
