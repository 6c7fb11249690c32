import { enterpriseTheme, headerLogo, menuColors, railColors } from './theme';

test.each([
  ['a phone on its side', false, [844, 390], [390, 844]],
  ['an upright phone', false, [390, 844], [390, 844]],
  ['an upright tablet', true, [820, 1180], [1180, 820]],
])('%s is measured as it is going to be held', (_name, isTablet, [width, height], expected) => {
  jest.isolateModules(() => {
    jest.doMock('./device', () => ({ isTablet, os: 'android' }));
    require('react-native').Dimensions.set({ window: { width, height, scale: 2, fontScale: 1 } });
    const { screenWidth, screenHeight } = require('./theme') as typeof import('./theme');
    expect([screenWidth, screenHeight]).toEqual(expected);
  });
});

const own = { primary: '#00565B', secondary: '#4A9993', primarytext: '#FFFFFF' };

test.each([
  ['all of its own', { zrApplicationTheme: own }, ['#00565B', '#4A9993', '#FFFFFF']],
  [
    'its own first one alone',
    { zrApplicationTheme: { primary: '#00565B', secondary: '' } },
    ['#00565B', '#F2D6C4', 'white'],
  ],
  ['none', { zrApplicationTheme: null }, ['#EF7E32', '#F2D6C4', 'white']],
  ['none, before anything is known', null, ['#EF7E32', '#F2D6C4', 'white']],
])('an enterprise with colours: %s', (_name, info, colors) => {
  expect(Object.values(enterpriseTheme(info, menuColors))).toEqual(colors);
});

test('the side rail has colours of its own, and a logo is found by its size', () => {
  expect(Object.values(enterpriseTheme(null, railColors))).toEqual(['#455A64', 'rgb(141,156,163)', 'white']);
  expect(headerLogo({ logoUrl: 'https://logos.test/harbour/' })).toEqual({
    uri: 'https://logos.test/harbour/Header_45@3x.png',
  });
});
