import { useMemo } from 'react';
import { WebView } from 'react-native-webview';
import { type HtmlViewProps, PX_PER_MM } from './htmlSheet';

/** A printed page on the screen, scaled to fit. Nothing in it runs. */
export function HtmlView({ html, widthMm, label }: HtmlViewProps) {
  const source = useMemo(() => {
    const viewport = `<meta name="viewport" content="width=${Math.ceil(widthMm * PX_PER_MM)}">`;
    return { html: html.replace('<head>', `<head>${viewport}`) };
  }, [html, widthMm]);
  return (
    <WebView
      accessibilityLabel={label}
      source={source}
      javaScriptEnabled={false}
      setSupportMultipleWindows={false}
      scalesPageToFit
    />
  );
}
