import { Dimensions, NativeModules, View } from 'react-native';

import { networkState } from './network';

// Runs before each file of `test/walks`, and stands in for what only a device has.

// The app reads the form once, as its files load. So a file holds one walk, and its name tells the form.
const mockIsTablet = /\.tablet\.test\.ts$/.test(expect.getState().testPath ?? '');
const size = mockIsTablet ? { width: 1180, height: 820 } : { width: 390, height: 844 };
const window = { ...size, scale: 2, fontScale: 1 };
Dimensions.set({ window, screen: window });

jest.mock('expo-device', () => ({ ...jest.requireActual('expo-device'), deviceType: mockIsTablet ? 2 : 1 }));
jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
);
jest.mock('react-native-webview', () => ({ WebView: 'WebView' }));
jest.mock('@react-native-community/datetimepicker', () => ({ __esModule: true, default: 'DateTimePicker' }));
jest.mock('expo-camera', () => {
  const granted = async () => ({ granted: true, status: 'granted', canAskAgain: true });
  return {
    CameraView: 'CameraView',
    Camera: { getCameraPermissionsAsync: jest.fn(granted), requestCameraPermissionsAsync: jest.fn(granted) },
  };
});
jest.mock('expo-image-picker', () => {
  const cancelled = async () => ({ canceled: true, assets: null });
  return {
    ...jest.requireActual('expo-image-picker'),
    launchCameraAsync: jest.fn(cancelled),
    launchImageLibraryAsync: jest.fn(cancelled),
  };
});
// It listens, and nobody speaks.
jest.mock('expo-speech-recognition', () => ({
  ExpoSpeechRecognitionModule: {
    requestPermissionsAsync: async () => ({ granted: true }),
    isRecognitionAvailable: () => true,
    addListener: jest.fn(() => ({ remove() {} })),
    start() {},
    abort() {},
  },
}));
jest.mock('expo-alternate-app-icons', () => ({ supportsAlternateIcons: false }));
// A walk compiles only the screens that it opens.
jest.mock('#/app/lazyScreen', () => ({
  ...jest.requireActual('#/app/lazyScreen'),
  loadRemainingScreens: async () => {},
}));

Object.assign(NativeModules.RNCNetInfo, { getCurrentState: async () => networkState(true) });

// What the app has put off would otherwise run when Jest has taken its modules away.
let isOver = false;
const { setTimeout: later } = globalThis;
Object.assign(globalThis, {
  setTimeout: (action: (...values: unknown[]) => void, delay?: number, ...values: unknown[]) =>
    later(() => isOver || action(...values), delay),
});
afterAll(() => void (isOver = true));

// Under Jest a scroll view has no native half for the drag list to follow.
const { warn } = console;
console.warn = (...words) => /animatedRef is not initialized/.test(String(words[0])) || warn(...words);

// A pop-over appears only once it knows where its anchor is.
Object.assign(View.prototype, {
  measureInWindow: (tell: (...frame: number[]) => void) => tell(0, 0, 48, 48),
});

// The app renders whenever it likes; otherwise React warns of every answer that comes between two steps.
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
