test('the dictionary extension imports neither the store nor the navigation, not even indirectly', () => {
  for (const name of ['#/core/ApplicationStore', '#/core/useStore', '@react-navigation/native'])
    jest.doMock(name, () => {
      throw new Error(`${name} belongs to the app itself`)
    })
  expect(require('./VerbaroDictionaryExtension').VerbaroDictionaryExtension).toBeDefined()
})
