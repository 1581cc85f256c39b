// Asks the module transform to turn import() into require(), which the bundler does by itself and Jest can't do.
const importForTests = () => ({ pre: (file) => file.set('@babel/plugin-proposal-dynamic-import', true) })

module.exports = (api) => ({ presets: ['babel-preset-expo'], plugins: api.env('test') ? [importForTests] : [] })
