import { isRightToLeft, tagOf } from '../src/texts/texts'
import { AccountError, type Accounts } from './accounts/Accounts'
import type { SampleContent } from './content/readContent'
import type { MailList } from './functions/MailList'
import { type Exchange, type Handler, readBody, send } from './http'
import type { Message, Outbox } from './Outbox'

const safe = (text: unknown) => String(text).replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

const page = (title: string, body: string, language = 'en') => `<!doctype html>
<html lang="${language}" dir="${isRightToLeft(language) ? 'rtl' : 'ltr'}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  body { font: 16px/1.5 system-ui, sans-serif; max-width: 42rem; margin: 2rem auto; padding: 0 1rem; color: #222 }
  article { border: 1px solid #ccc; border-radius: 8px; padding: 0 1rem; margin: 1rem 0 }
  time, summary { color: #666 }
  pre { overflow-x: auto }
  h2 { font-size: 1.1rem; margin: 1.5rem 0 .25rem }
  h2 + p { margin: 0 }
  nav { margin-top: 2.5rem }
  input, button { font: inherit; padding: .4rem .8rem }
</style>
<h1>${title}</h1>
${body}
</html>`

function show({ kind, at, content }: Message): string {
  const time = `<time>${kind === 'mail' ? 'Mail' : 'Push'}, ${safe(new Date(at).toLocaleString('en-GB'))}</time>`
  if (kind === 'mail') {
    const { to, subject, link } = content
    return `<article><p>${time}<br>To ${safe(to)}<br><b>${safe(subject)}</b><br>
      <a href="${safe(link)}">${safe(link)}</a></p></article>`
  }
  const { token, data } = content as { token: string; data: Record<string, unknown> }
  const { title = '', body = '' } = readNotification(data.notification)
  return `<article><p>${time}<br><b>${safe(title)}</b><br>${safe(body)}</p>
    <details><summary>To device ${safe(token)}</summary><pre>${safe(JSON.stringify(data, null, 2))}</pre></details></article>`
}

function readNotification(text: unknown): { title?: unknown; body?: unknown } {
  try {
    return Object(JSON.parse(String(text)))
  } catch {
    return {}
  }
}

/** The parts of the addresses of questions and answers, as the app links them. */
const QUESTIONS = /faq|preguntas|sss/
const STUB = 'Whoever publishes the app writes this text.'

type Answers = SampleContent['answers']

/**
 * Returns the chosen language, or that of the address. "en" stands there for all languages without a page of their own, so
 * the browser's comes first.
 */
function languageOf({ url, path, request }: Exchange, answers: Answers): string {
  const inPath = tagOf(/\/faq-(\w+)/.exec(path)?.[1] ?? /^\/legal\/(\w\w)\//.exec(path)?.[1] ?? 'de')
  const preferred = String(request.headers['accept-language'] ?? '').split(',')
  const ofBrowser = inPath === 'en' ? preferred.map((entry) => entry.trim().slice(0, 2)) : []
  const wanted = [url.searchParams.get('language') ?? '', ...ofBrowser, inPath, 'en']
  return wanted.find((code) => Object.hasOwn(answers, code)) ?? ''
}

/** What the app's links to a publisher's site lead to while there is none. */
function legalPage(exchange: Exchange, answers: Answers): string {
  const { path } = exchange
  if (!QUESTIONS.test(path))
    return page(/privac|datenschutz/.test(path) ? 'Privacy policy' : 'Terms of use', `<p>${STUB}</p>`)
  const language = languageOf(exchange, answers)
  const { title = 'Questions and answers', list = [] } = answers[language] ?? {}
  const others = Object.keys(answers).map((code) => {
    const name = new Intl.DisplayNames(code, { type: 'language' }).of(code)
    return `<a href="?language=${code}" lang="${code}" dir="auto">${safe(name)}</a>`
  })
  const items = list.map(({ question, answer }) => `<h2>${safe(question)}</h2>\n<p>${safe(answer)}</p>`)
  return page(safe(title), `${items.join('\n')}\n<nav>${others.join(' · ')}</nav>`, language)
}

/** Pages for people: what the cloud would have sent, and the page that a mail's link leads to. */
export function pagesHandler(accounts: Accounts, outbox: Outbox, mailList: MailList, answers: Answers): Handler {
  const sendHtml = ({ response }: Exchange, html: string, status = 200) =>
    send(response, status, html, { 'Content-Type': 'text/html; charset=utf-8' })
  const sendPage = (exchange: Exchange, title: string, body: string, status?: number) =>
    sendHtml(exchange, page(title, body), status)

  async function resetPassword(exchange: Exchange) {
    try {
      const account = accounts.findByResetCode(exchange.url.searchParams.get('oobCode'))
      if (exchange.request.method === 'POST') {
        const password = new URLSearchParams((await readBody(exchange.request)).toString()).get('password') ?? ''
        await accounts.changeCredentials(account, { password })
        return sendPage(exchange, 'Your password has been changed', '<p>You can sign in with it now.</p>')
      }
      const form = `<form method="post"><p>For ${safe(account.email)}</p>
        <input type="password" name="password" minlength="6" required autofocus aria-label="New password">
        <button>Save</button></form>`
      return sendPage(exchange, 'Choose a new password', form)
    } catch (error) {
      if (!(error instanceof AccountError)) throw error
      const tooShort = error.message.startsWith('WEAK_PASSWORD')
      const text = tooShort ? 'A password needs at least 6 characters.' : 'This link has expired or was used already.'
      return sendPage(exchange, 'The password stays as it was', `<p>${text}</p>`, 400)
    }
  }

  return async (exchange) => {
    if (exchange.path.startsWith('/legal/')) sendHtml(exchange, legalPage(exchange, answers))
    else if (exchange.path === '/reset-password') await resetPassword(exchange)
    else if (exchange.path === '/confirm-mail') {
      const isConfirmed = mailList.confirm(exchange.url.searchParams.get('code'))
      if (isConfirmed) sendPage(exchange, 'Thank you', '<p>From now on you get mails from us.</p>')
      else sendPage(exchange, 'Nothing to confirm', '<p>This link has expired.</p>', 400)
    } else if (exchange.path === '/outbox') {
      const messages = outbox.list().map(show).join('\n')
      sendPage(exchange, 'Mails and pushes', messages || '<p>Nothing has been sent yet.</p>')
    } else return false
    return true
  }
}
