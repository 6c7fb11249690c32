export { TextInput as TextEntry } from 'react-native';
