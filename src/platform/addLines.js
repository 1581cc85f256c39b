const { CodeGenerator } = require('expo/config-plugins')

/** To the code of a generated project. Fails without a line for the anchor. */
module.exports = (src, lines) => CodeGenerator.mergeContents({ src, comment: '//', ...lines }).contents
