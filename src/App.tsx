/*
 * Mounts the router inside the shared providers, so routed pages can use their contexts.
 */
import { RouterProvider } from 'react-router/dom'
import { Providers } from '@/Providers'
import { appRouter } from '@/routes'

export function App() {
  return (
    <Providers>
      <RouterProvider router={appRouter} />
    </Providers>
  )
}
