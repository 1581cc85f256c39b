/** Firefox offers to store a password only if its form is submitted. Call it while that is still on the screen. */
export function offerToStorePassword(): void {
  // index.html has marked the form that was typed in: another one would reload the page.
  for (const form of document.forms) if (form.method === 'dialog') form.requestSubmit?.()
}
