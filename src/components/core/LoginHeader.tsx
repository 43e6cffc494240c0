/*
 * Heads the sign-in pages with a logo, a name and a line of welcome, all taken from the branding
 * hook. An empty welcome message falls back to the general line.
 */
import { useBranding } from '@/hooks/core/useBranding'

/** Whose application this is: the coaching business's logo and name, else the product's. */
export function LoginHeader() {
  const { branding, brandName } = useBranding()
  return (
    <>
      <Logo />
      <h1 className="mt-4 font-semibold text-title">{brandName}</h1>
      <p className="mt-0.5 text-muted-foreground">{branding?.welcome_message || 'Professional Coaching Platform'}</p>
    </>
  )
}

function Logo() {
  const { branding, brandName, loading } = useBranding()
  if (branding?.logo_url) {
    return <img src={branding.logo_url} alt={brandName} className="h-14 max-w-56 object-contain" />
  }
  // Holds the height of the logo while the branding loads, so the heading below does not jump.
  if (loading) return <div aria-hidden="true" className="h-14" />
  // Branding without a logo gets a tile with the first letter of its name.
  if (branding) {
    return (
      <div className="grid size-14 place-items-center rounded-panel bg-primary font-semibold text-2xl text-primary-foreground">
        {brandName.charAt(0).toUpperCase()}
      </div>
    )
  }
  return <img src="/brand-mark.svg" alt="Kalvoro" className="size-14" />
}
