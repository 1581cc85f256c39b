import { makeLink, mayOpen, readParameters } from './linkParameters'

test('mayOpen allows only web and mail addresses', () => {
  const addresses = ['https://a.example', 'HTTP://a.example', 'mailto:a@b.example']
  expect(addresses.map(mayOpen)).toEqual([true, true, true])
  const others = [
    'javascript:alert(1)',
    ' javascript:https://',
    'file:///etc/passwd',
    'tel:112',
    'intent://x',
    '',
    'quorvo://',
  ]
  expect(others.some(mayOpen)).toBe(false)
})

test('readParameters returns the parameters that makeLink was given', () => {
  const parameters = { friendData: 'Wm/DqyDm+A==', courseLanguage: 'Français & mehr', __proto: '1' }
  for (const address of ['quorvo:///', 'https://app.example/?matchID=1'])
    expect(readParameters(makeLink(address, parameters))).toMatchObject(parameters)
  // As some mail programs send it on.
  expect(readParameters('quorvo:///?friendData=Wm%252FDqyDm%252BA%253D%253D&sale=50%25')).toEqual({
    friendData: 'Wm/DqyDm+A==',
    sale: '50%',
  })
  expect(readParameters('no address')).toEqual({})
})
