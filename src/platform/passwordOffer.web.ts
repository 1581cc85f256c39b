/** Firefox offers to store a password only if its form is submitted. Call it while that is still on the screen. */
export function offerToStorePassword(): void {
  // index.html has marked whichever was typed in: another one would load the page anew.
  for (const form of document.forms) if (form.method === 'dialog') form.requestSubmit?.()
}
