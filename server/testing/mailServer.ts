/*
 * Speaks just enough SMTP on a local port for a mail client to deliver to it. Each connection
 * keeps its own state, while the finished messages of all connections gather in one `received`
 * array that the caller reads.
 */
import type { AddressInfo } from 'node:net'
import { createServer } from 'node:net'

/** A mail server that takes everything, except for people it doesn't know. A slow one never says that it has. */
export async function mailServer(isSlow = false) {
  const received: string[] = []
  const server = createServer((socket) => {
    // Null while commands are read, a string once DATA has begun. This is what tells a line of the
    // mail that reads "QUIT" from the command.
    let message: string | null = null
    socket.write('220 ready\r\n')
    socket.on('data', (chunk) => {
      for (const line of chunk.toString().split('\r\n').slice(0, -1)) {
        if (message !== null) {
          if (line !== '.') message += `${line}\n`
          else {
            received.push(message)
            message = null
            if (!isSlow) socket.write('250 taken\r\n')
          }
        } else if (line === 'DATA') {
          message = ''
          socket.write('354 go on\r\n')
        } else if (line === 'QUIT') socket.end('221 bye\r\n')
        else socket.write(line.includes('nobody@') ? '550 unknown\r\n' : '250 ok\r\n')
      }
    })
  })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  return { received, url: `smtp://127.0.0.1:${(server.address() as AddressInfo).port}`, close: () => server.close() }
}
