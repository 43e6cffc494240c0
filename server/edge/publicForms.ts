import { pageHeaders } from './pageHeaders'

const PAGE = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta name="robots" content="noindex">
<title>Form not available here</title>
<style>
body { margin: 0; min-height: 100vh; display: grid; place-items: center; font: 16px/1.5 system-ui, sans-serif; color: #231f1b; background: #faf9f7 }
main { max-width: 26rem; padding: 1.5rem; text-align: center }
h1 { margin: 0 0 .5rem; font-size: 1.125rem }
p { margin: 0; color: #726a62 }
@media (prefers-color-scheme: dark) { body { color: #f0ede9; background: #161311 } p { color: #a79f97 } }
</style>
</head>
<body>
<main>
<h1>This form can't be filled in here</h1>
<p>Public forms are served by a separate application that is not part of this installation.</p>
</main>
</body>
</html>
`

export const isPublicForm = (pathname: string) => pathname.startsWith('/forms/public/')

/**
 * Stands where another application would let anybody fill in a form. It is the same for every address, so it gives away
 * nothing about a form, and other sites may embed it as they would the form.
 */
export const publicFormPage = (request: Request) =>
  new Response(request.method === 'HEAD' ? null : PAGE, {
    headers: {
      ...pageHeaders(PAGE, { 'frame-ancestors': '*' }),
      'content-type': 'text/html; charset=utf-8',
      'x-content-type-options': 'nosniff',
      'cache-control': 'no-cache',
    },
  })
