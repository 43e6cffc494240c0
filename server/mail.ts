import { createTransport } from 'nodemailer'

export interface Mail {
  to: string
  subject: string
  text: string
}

export type MailStatus = 'sent' | 'send_failed' | 'not_configured'

export const hasMail = () => Boolean(process.env.MAIL_URL && process.env.MAIL_FROM)

/** The person who invites waits for the answer, and a proxy in front gives up after a minute at most. */
const PATIENCE_MS = 15_000

/** Sends through the server named by MAIL_URL, such as "smtps://user:password@mail.example.com". */
export async function sendMail(mail: Mail): Promise<MailStatus> {
  const { MAIL_URL: url, MAIL_FROM: from } = process.env
  if (!url || !from) return 'not_configured'
  const limits = { connectionTimeout: PATIENCE_MS, greetingTimeout: PATIENCE_MS, socketTimeout: PATIENCE_MS }
  const transport = createTransport({ url, ...limits }, { from })
  let timer: NodeJS.Timeout | undefined
  try {
    // Each step may be quick enough, and all together too long.
    const late = new Promise<never>((_, reject) => {
      timer = setTimeout(() => reject(new Error('The mail server took too long.')), PATIENCE_MS)
    })
    await Promise.race([transport.sendMail(mail), late])
    return 'sent'
  } catch (error) {
    console.error('An e-mail could not be sent:', (error as Error).message)
    return 'send_failed'
  } finally {
    clearTimeout(timer)
    transport.close()
  }
}
