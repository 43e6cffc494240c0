/*
 * Turns the branding form's current values into a static mock-up, a browser tab above a sign-in
 * card. It keeps no state and sends nothing, so what it shows follows the form prop on each
 * render. The values are first resolved to something that can be shown, with a fallback for a
 * missing colour, name or icon, and the markup then uses them in both the tab and the card.
 */
import { textColorOn } from '@/lib/core/colors'
import { type BrandForm, FALLBACK_COLOR, isHexColor } from '@/lib/settings/branding/records'

/** The sign-in page in small, as the form stands. */
export function BrandPreview({ form, defaultName }: { form: BrandForm; defaultName: string }) {
  // A colour that is still being typed may not be a valid hex value yet. The fallback stands in
  // until it is, so textColorOn isn't handed half a colour.
  const color = isHexColor(form.color) ? form.color : FALLBACK_COLOR
  const inColor = { backgroundColor: color, color: `hsl(${textColorOn(color)})` }
  // Kept apart from name because the logo tile depends on whether a name was typed: with only
  // spaces in the field, the labels read defaultName while the tile shows K.
  const typedName = form.name.trim()
  const name = typedName || defaultName
  // Without a favicon the tab borrows the logo, and with neither it shows a square in the brand
  // colour.
  const tabIcon = form.favicon || form.logo
  return (
    <section aria-label="Preview" className="flex min-w-0 flex-col gap-2">
      <h4 className="font-medium text-dense">Preview</h4>
      <div className="overflow-hidden rounded-panel border border-border bg-muted">
        <div className="flex px-3 pt-2">
          <span className="flex min-w-0 items-center gap-2 rounded-t-control bg-background px-3 py-1.5 text-xs">
            {tabIcon ? (
              <img src={tabIcon} alt="" className="size-4 rounded-[3px] object-contain" />
            ) : (
              <span className="size-4 shrink-0 rounded-[3px]" style={{ backgroundColor: color }} />
            )}
            <span className="truncate">{name}</span>
          </span>
        </div>
        <div className="flex justify-center bg-background px-4 py-8">
          <div className="flex w-full max-w-64 flex-col items-center gap-3 rounded-panel border border-border bg-card p-5 text-center shadow-hairline">
            {form.logo ? (
              <img src={form.logo} alt={name} className="h-12 max-w-40 object-contain" />
            ) : (
              <span className="grid size-12 place-items-center rounded-card font-semibold text-lg" style={inColor}>
                {(typedName.charAt(0) || 'K').toUpperCase()}
              </span>
            )}
            <div>
              <p className="wrap-anywhere font-semibold text-heading">{name}</p>
              <p className="wrap-anywhere text-muted-foreground text-xs">
                {form.welcome.trim() || 'Professional Coaching Platform'}
              </p>
            </div>
            <span className="h-7 w-full rounded-control border border-input" />
            <span className="h-7 w-full rounded-control border border-input" />
            <span className="grid h-7 w-full place-items-center rounded-control font-medium text-xs" style={inColor}>
              Sign in
            </span>
          </div>
        </div>
      </div>
      <p className="text-muted-foreground text-xs">
        How your login and sign-up pages will look. Nothing changes until you press Save, or reset it.
      </p>
    </section>
  )
}
