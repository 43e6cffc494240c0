/*
 * Shows a 404 page with a way back to the start page and logs the requested path to the console.
 */
import { useEffect } from 'react'
import { Link, useLocation } from 'react-router'
import { Button } from '@/components/ui/Button'

export default function NotFound() {
  const { pathname } = useLocation()
  // Runs after rendering, and again if the path changes while the page stays mounted.
  useEffect(() => {
    console.error('404 Error: User attempted to access non-existent route:', pathname)
  }, [pathname])

  return (
    <main className="grid min-h-dvh place-content-center justify-items-center px-4 text-center">
      <h1 className="font-semibold text-6xl leading-none tracking-tighter">404</h1>
      <p className="mt-3 text-base text-muted-foreground">Oops! Page not found</p>
      <Button size="lg" asChild className="mt-6">
        <Link to="/">Return to Home</Link>
      </Button>
    </main>
  )
}
