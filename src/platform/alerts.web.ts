import type { AlertButton, AlertOptions } from './alerts'

const styles = `
  dialog.alert {
    box-sizing: border-box; width: min(312px, calc(100vw - 48px)); max-height: calc(100vh - 48px); padding: 22px 24px 10px;
    border: 0; border-radius: 16px; background: #fff; color: #212121; overflow: auto;
    font: 16px/1.4 system-ui, sans-serif; box-shadow: 0 12px 40px rgb(0 0 0 / 30%); animation: alert-in 120ms ease-out;
  }
  dialog.alert::backdrop { background: rgb(0 0 0 / 45%); }
  dialog.alert h2 { margin: 0; font-size: 18px; line-height: 1.3; overflow-wrap: anywhere; }
  dialog.alert p { margin: 8px 0 0; color: #555; white-space: pre-line; overflow-wrap: anywhere; }
  dialog.alert div { display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 4px; margin: 14px -12px 0; }
  dialog.alert button {
    min-height: 44px; padding: 8px 12px; border: 0; border-radius: 10px; background: none; color: #1565c0; cursor: pointer;
    font: inherit; font-weight: 600; text-align: end;
  }
  dialog.alert button:hover { background: #f1f3f4; }
  dialog.alert button:focus-visible { outline: 2px solid currentColor; outline-offset: -2px; }
  dialog.alert button.cancel { font-weight: 400; }
  dialog.alert button.destructive { color: #c62828; }
  @keyframes alert-in { from { opacity: 0; transform: scale(0.96); } }
`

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
  for (const { text, style = 'default', onPress } of buttons.length > 0 ? buttons.slice(0, 3) : [{ text: 'OK' }]) {
    const button = element('button', text, style)
    button.onclick = () => close(onPress)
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
  // The last button is the proposed answer, but nobody should delete anything with a stray Enter.
  const [first, ...others] = row.querySelectorAll<HTMLButtonElement>('button')
  const proposed = others.filter((button) => button.className !== 'destructive').pop() ?? first
  proposed.focus()
}
