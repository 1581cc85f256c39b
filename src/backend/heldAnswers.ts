/**
 * React Native throws an answer away while it is still being read, unless somebody holds it (react/react-native#57796). Now
 * its reader does.
 */
if (globalThis.FileReader) {
  const { readAsText } = FileReader.prototype
  FileReader.prototype.readAsText = function (answer, encoding) {
    Object.assign(this, { answer })
    readAsText.call(this, answer, encoding)
  }
}
