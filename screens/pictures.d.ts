/** The bundler gives what the platform's image view takes. */
declare module '*.png' {
  const source: import('react-native').ImageSourcePropType;
  export default source;
}
