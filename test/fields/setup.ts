// React Native's own text fields, above a model of the system's.

const mockFields = () => {
  const { NativeField, fieldCommands } = require('./nativeFields');
  return { __esModule: true, default: NativeField, Commands: fieldCommands };
};
jest.mock('react-native/Libraries/Components/TextInput/TextInput', () =>
  jest.requireActual('react-native/Libraries/Components/TextInput/TextInput'),
);
jest.mock('react-native/Libraries/Components/TextInput/RCTSingelineTextInputNativeComponent', () =>
  mockFields(),
);
jest.mock('react-native/Libraries/Components/TextInput/RCTMultilineTextInputNativeComponent', () =>
  mockFields(),
);
jest.mock('react-native/Libraries/Components/TextInput/AndroidTextInputNativeComponent', () => mockFields());
