const { CodeGenerator } = require('expo/config-plugins')

/** Adds lines to the code of a generated project. Fails when no line matches the anchor. */
module.exports = (src, lines) => CodeGenerator.mergeContents({ src, comment: '//', ...lines }).contents
