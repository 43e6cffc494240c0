import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, type Page } from '@playwright/test'
import { keepSharp } from './journey'

export const isWebkitInstalled = ['WebKitWebDriver', 'Xvfb'].every((name) => spawnSync('which', [name]).status === 0)

/** WebDriver's names for keys that write nothing. */
export const KEYS = { enter: '\uE007', escape: '\uE00C', right: '\uE014' }

export type WebkitPage = Awaited<ReturnType<typeof openWebkit>>

/**
 * A page in WebKitGTK, which has the engine of Safari, on a screen of its own. Its mouse and keys go through the whole
 * engine: what Safari does on the release of the mouse happens here too.
 */
export async function openWebkit(baseURL: string) {
  const home = mkdtempSync(join(tmpdir(), 'kalvoro-webkit-'))
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1280x800x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })
  // Half of the work would be for pulses and fades.
  mkdirSync(join(home, 'gtk-3.0'))
  writeFileSync(join(home, 'gtk-3.0/settings.ini'), '[Settings]\ngtk-enable-animations=0\n')
  const [display] = await once(screen.stdio[3]!, 'data')
  const port = await freePort()
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    env: {
      ...process.env,
      DISPLAY: `:${String(display).trim()}`,
      HOME: home,
      XDG_CONFIG_HOME: home,
      XDG_RUNTIME_DIR: home,
    },
    stdio: 'ignore',
  })
  const stop = () => {
    driver.kill()
    screen.kill()
    rmSync(home, { recursive: true, force: true })
  }
  // Whoever started it may end without a word.
  process.once('exit', stop)

  const request = async (method: string, path: string, body?: object) => {
    const response = await fetch(`http://127.0.0.1:${port}${path}`, { method, body: body && JSON.stringify(body) })
    const { value } = await response.json()
    if (!response.ok) throw new Error(`${value.error}: ${value.message}`)
    return value
  }
  await expect(() => request('GET', '/status')).toPass()
  const { sessionId } = await request('POST', '/session', { capabilities: {} })
  const send = (command: string, body: object) => request('POST', `/session/${sessionId}/${command}`, body)

  const evaluate = ((script: unknown, arg?: unknown) =>
    send('execute/sync', { script: `return (${script})(arguments[0])`, args: [arg] })) as Page['evaluate']

  const act = (type: string, parameters: object, actions: object[]) =>
    send('actions', { actions: [{ type, id: type, parameters, actions }] })

  return {
    evaluate,
    async goto(path: string) {
      await send('url', { url: new URL(path, baseURL).href })
      await evaluate(keepSharp)
      return null
    },
    /** Presses what fits the selector, and begins with the text, as soon as it shows. */
    async click(selector: string, text = '') {
      let element: unknown
      await expect(async () => {
        element = await evaluate(visibleElement, { selector, text })
        expect(element, `${selector} ${text}`).toBeTruthy()
      }).toPass({ timeout: 20_000, intervals: [100] })
      await act('pointer', { pointerType: 'mouse' }, [
        { type: 'pointerMove', x: 0, y: 0, origin: element },
        { type: 'pointerDown', button: 0 },
        { type: 'pointerUp', button: 0 },
      ])
    },
    type: (text: string) =>
      act(
        'key',
        {},
        Array.from(text).flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value }))),
      ),
    screenshot: async () => Buffer.from(await request('GET', `/session/${sessionId}/screenshot`), 'base64'),
    async close() {
      await request('DELETE', `/session/${sessionId}`).catch(() => {})
      process.off('exit', stop)
      stop()
    },
  }
}

function visibleElement({ selector, text }: { selector: string; text: string }) {
  const found = [...document.querySelectorAll(selector)].find(
    (element) => element.checkVisibility() && element.textContent.trim().startsWith(text),
  )
  found?.scrollIntoView({ block: 'center' })
  return found
}

async function freePort() {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as { port: number }
  await new Promise((resolve) => server.close(resolve))
  return port
}
