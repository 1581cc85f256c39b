/** The cloud of `npm start` listens on its own machine only; the README says how a phone reaches it there. */
export const localCloudAddress = () => 'http://localhost:8790'
