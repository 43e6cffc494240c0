/*
 * Fetches the branding once when the provider mounts and shares it through context. The answer
 * takes two paths: into state for components that read useBranding, and straight onto the document
 * as title, icon and CSS colours. Until it arrives, or if the request fails, readers get the
 * product name. Without a provider, useBranding doesn't throw but returns the default, which stays
 * loading.
 */
import { createContext, type ReactNode, use, useEffect, useMemo, useState } from 'react'
import { fetchBranding } from '@/lib/core/api'
import { hexToHslString, textColorOn } from '@/lib/core/colors'
import type { Branding } from '@/lib/core/records'

const PRODUCT_NAME = 'Kalvoro'

interface BrandingState {
  branding: Branding | null
  loading: boolean
  /** The coaching business's name, else the product's. */
  brandName: string
}

const BrandingContext = createContext<BrandingState>({ branding: null, loading: true, brandName: PRODUCT_NAME })

/** Asks once whose URL this is, and shows the application under that name and colour. */
export function BrandingProvider({ children }: { children: ReactNode }) {
  const [branding, setBranding] = useState<Branding | null>(null)
  const [loading, setLoading] = useState(true)

  useEffect(() => {
    let isMounted = true
    fetchBranding()
      .then((found) => {
        // An empty answer leaves the page as it is; the finally below still ends the loading.
        if (!isMounted || !found) return
        setBranding(found)
        dressPage(found)
      })
      .catch(() => {
        // The application keeps its own name and colours.
      })
      .finally(() => isMounted && setLoading(false))
    return () => {
      isMounted = false
    }
  }, [])

  const state = useMemo(
    () => ({ branding, loading, brandName: branding?.brand_name || PRODUCT_NAME }),
    [branding, loading],
  )
  return <BrandingContext value={state}>{children}</BrandingContext>
}

export const useBranding = () => use(BrandingContext)

/**
 * Each field is applied on its own, so a missing one leaves that part of the page unchanged.
 */
function dressPage({ brand_name, favicon_url, primary_color }: Branding) {
  if (brand_name) document.title = brand_name
  if (favicon_url) iconLink().href = favicon_url
  if (!primary_color) return
  const color = hexToHslString(primary_color)
  if (color) {
    for (const variable of ['--primary', '--sidebar-primary', '--ring']) {
      document.documentElement.style.setProperty(variable, color)
    }
    document.documentElement.style.setProperty('--primary-foreground', textColorOn(primary_color))
  }
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', primary_color)
}

function iconLink(): HTMLLinkElement {
  // The match is on part of rel, so a "shortcut icon" link is reused too.
  const existing = document.querySelector<HTMLLinkElement>('link[rel*="icon"]')
  if (existing) return existing
  const link = document.createElement('link')
  link.rel = 'icon'
  document.head.append(link)
  return link
}
