import { signOnAddress, signOnToken } from './signOnPage';

test.each([
  {
    name: 'an address, with a line break behind it',
    answer: 'https://sso.example/a?b=c\n',
    is: 'https://sso.example/a?b=c',
  },
  { name: 'an error page that holds an address', answer: '<a href="https://sso.example">Help</a>', is: null },
  { name: 'an address in a sentence', answer: 'https://sso.example is down', is: null },
  { name: 'another kind of address', answer: 'javascript:alert(1)//http://', is: null },
])('the sign-on page: $name', ({ answer, is }) => {
  expect(signOnAddress(answer)).toBe(is);
});

const page = 'https://Login.Example/start';
test.each([
  {
    name: 'up to the end, other parameters included',
    address: 'https://login.example/x?jwt=a.b&c=d',
    is: 'a.b&c=d',
  },
  { name: 'behind the last mark', address: 'https://login.example/?jwt=a&jwt=b', is: 'b' },
  { name: 'nothing behind the mark', address: 'https://login.example/?jwt=', is: null },
  { name: 'no mark', address: 'https://login.example/jwt/start', is: null },
  { name: 'another host', address: 'https://evil.example/login.example?jwt=a', is: null },
  {
    name: 'a host that only begins like the page’s',
    address: 'https://login.example.evil.test/?jwt=a',
    is: null,
  },
  { name: 'no address', address: 'about:blank?jwt=a', is: null },
])('the sign-on token: $name', ({ address, is }) => {
  expect(signOnToken(address, page)).toBe(is);
});
