/*
 * Shows a strip naming the account being viewed and the organisation it belongs to, with a button
 * that ends the viewing and names the admin to return to. It keeps no state and draws what the
 * record says.
 */
import { Undo2 } from 'lucide-react'
import { stopViewingAs, type ViewingAsReturn } from '@/hooks/core/viewingAs'

/** Reminds the operator whose account this is, for as long as that lasts. */
export function ImpersonationBanner({ record }: { record: ViewingAsReturn }) {
  // The height comes from a variable set on the shell's outer frame, 4.5rem on a phone and 2.5rem
  // elsewhere, which page heights also subtract.
  return (
    <div
      role="status"
      className="sticky top-0 z-60 flex h-(--banner-height) shrink-0 items-center justify-center gap-x-4 bg-warning px-4 text-background text-dense leading-tight phone:justify-between"
    >
      <p className="min-w-0 phone:text-caption">
        Viewing as <strong>{record.user_name}</strong> in {record.org_name}. Everything you do here is real and
        recorded.
      </p>
      <button
        type="button"
        onClick={stopViewingAs}
        className="inline-flex h-7 shrink-0 items-center gap-1.5 rounded-control bg-black/20 px-2.5 font-medium transition-colors hover:bg-black/30 finger-margin relative touch:h-8 phone:h-11 phone:max-w-[45%]"
      >
        <Undo2 className="size-3.5 shrink-0" aria-hidden />
        <span className="truncate">Return to admin ({record.admin_name})</span>
      </button>
    </div>
  )
}
