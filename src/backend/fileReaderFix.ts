/**
 * React Native frees a response while it is still being read, unless something refers to it (react/react-native#57796). Now
 * its reader does.
 */
if (globalThis.FileReader)
  for (const method of ['readAsText', 'readAsArrayBuffer'] as const) {
    const read: FileReader['readAsText'] = FileReader.prototype[method]
    FileReader.prototype[method] = function (answer, encoding?: string) {
      Object.assign(this, { answer })
      read.call(this, answer, encoding)
    }
  }
