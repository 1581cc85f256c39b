/** What the features take from it, where there is always a connection. */
export const waitForConnection = async () => {}
export const whileConnected = <Value>(work: Promise<Value>) => work
