import type { AlertButton, AlertOptions } from './alerts'

/** They look like the app's own popups, whose fonts the page has already declared. */
const styles = `
  dialog.alert {
    box-sizing: border-box; width: min(320px, calc(100vw - 48px)); max-height: calc(100vh - 48px); padding: 24px 20px 20px;
    border: 0; border-radius: 6px; background: #f8f8f8; color: #212121; overflow: auto; text-align: center;
    font: 16px/1.4 NotoSans-Regular, system-ui, sans-serif; animation: alert-in 120ms ease-out;
  }
  dialog.alert::backdrop { background: rgb(0 0 0 / 80%); animation: alert-in 120ms ease-out; }
  dialog.alert h2 { margin: 0; font: 700 20px/1.3 NotoSans-Bold, system-ui, sans-serif; overflow-wrap: anywhere; }
  dialog.alert p { margin: 8px 0 0; color: #777; white-space: pre-line; overflow-wrap: anywhere; }
  dialog.alert div { display: flex; flex-wrap: wrap; gap: 10px; margin-top: 20px; }
  dialog.alert button {
    flex: 1 1 120px; min-height: 54px; padding: 8px 12px; border: 1px solid #f2f2f2; border-bottom-width: 3px;
    border-radius: 6px; background: #fff; color: #393e41; cursor: pointer;
    font: 600 16px/1.3 NotoSans-SemiBold, system-ui, sans-serif; text-align: center;
  }
  dialog.alert button:hover { filter: brightness(0.97); }
  dialog.alert button:focus-visible { outline: 2px solid #393e41; outline-offset: 2px; }
  dialog.alert button.proposed {
    border-color: color-mix(in srgb, var(--alert-color, #393e41), black 12%); background: var(--alert-color, #393e41); color: #fff;
  }
  dialog.alert button.destructive { color: #af3818; }
  @keyframes alert-in { from { opacity: 0; } }
`

export const setAlertColor = (color: string): void => document.documentElement.style.setProperty('--alert-color', color)

const element = <Name extends keyof HTMLElementTagNameMap>(name: Name, text = '', className = '') =>
  Object.assign(document.createElement(name), { textContent: text, className })

export function alert(title: string, message = '', buttons: AlertButton[] = [], options: AlertOptions = {}): void {
  const dialog = element('dialog', '', 'alert')
  // An Arabic question may come over a layout that isn't Arabic yet.
  dialog.dir = 'auto'
  let isAnswered = false
  const close = (then?: () => void) => {
    if (isAnswered) return
    isAnswered = true
    dialog.close()
    dialog.remove()
    then?.()
  }

  dialog.setAttribute('aria-label', title)
  const row = element('div')
  for (const { text, style = 'default', onPress, isPreferred } of buttons.length > 0
    ? buttons.slice(0, 3)
    : [{ text: 'OK' }]) {
    const button = element('button', text, style)
    button.onclick = () => close(onPress)
    if (isPreferred) button.classList.add('proposed')
    row.append(button)
  }
  dialog.append(element('style', styles), element('h2', title), ...(message ? [element('p', message)] : []), row)

  const leave = () => {
    if (options.cancelable) close(options.onDismiss)
    else row.querySelector<HTMLButtonElement>('.cancel, button:only-child')?.click()
  }
  dialog.oncancel = (event) => {
    event.preventDefault()
    leave()
  }
  // A second Escape closes a dialog without asking.
  dialog.onclose = () => {
    if (isAnswered) return
    leave()
    if (!isAnswered) dialog.showModal()
  }
  dialog.onclick = (event) => {
    const { left, right, top, bottom } = dialog.getBoundingClientRect()
    const beside = event.clientX < left || event.clientX > right || event.clientY < top || event.clientY > bottom
    // A key press on a button arrives as a click at 0, 0.
    if (event.target === dialog && beside && options.cancelable) close(options.onDismiss)
  }

  document.body.append(dialog)
  dialog.showModal()
  // Propose the last answer, unless it is destructive: a stray Enter must not delete anything.
  const [first, ...others] = row.querySelectorAll<HTMLButtonElement>('button')
  const proposed =
    row.querySelector<HTMLButtonElement>('.proposed') ??
    others.filter((button) => button.className !== 'destructive').pop() ??
    first
  proposed.classList.add('proposed')
  proposed.focus()
}
