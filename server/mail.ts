import { createTransport } from 'nodemailer'

export interface Mail {
  to: string
  subject: string
  text: string
}

export type MailStatus = 'sent' | 'send_failed' | 'not_configured'

/** Sends through the server named by MAIL_URL, such as "smtps://user:password@mail.example.com". */
export async function sendMail(mail: Mail): Promise<MailStatus> {
  const { MAIL_URL: url, MAIL_FROM: from } = process.env
  if (!url || !from) return 'not_configured'
  const transport = createTransport(url, { from })
  try {
    await transport.sendMail(mail)
    return 'sent'
  } catch (error) {
    console.error('An e-mail could not be sent:', (error as Error).message)
    return 'send_failed'
  } finally {
    transport.close()
  }
}
