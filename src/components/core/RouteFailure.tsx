import { useEffect } from 'react'
import { useRouteError } from 'react-router'
import { Button } from '@/components/ui/Button'

/** Stands in place of a page that could not be loaded or drawn. */
export function RouteFailure() {
  const failure = useRouteError()
  useEffect(() => {
    console.error('The page could not be shown:', failure)
  }, [failure])

  return (
    <div
      role="alert"
      className="mx-auto grid min-h-[70vh] max-w-sm place-content-center justify-items-center text-center"
    >
      <h1 className="font-semibold text-[21px] leading-7 tracking-tight">This page could not be shown</h1>
      <p className="mt-2 text-muted-foreground">
        Something went wrong while opening it. Trying again often helps; everything saved is still there.
      </p>
      <div className="mt-5 flex gap-2">
        <Button onClick={() => window.location.reload()}>Try again</Button>
        <Button variant="outline" asChild>
          {/* A full load: after a failure nothing half-built should live on. */}
          <a href="/">Return to Home</a>
        </Button>
      </div>
    </div>
  )
}
