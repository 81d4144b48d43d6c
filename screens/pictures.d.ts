/** The bundler turns an imported image into a source for the `Image` component. */
declare module '*.png' {
  const source: import('react-native').ImageSourcePropType;
  export default source;
}
