import { useMemo } from 'react';
import { WebView } from 'react-native-webview';
import { type HtmlViewProps, PX_PER_MM } from './htmlSheet';

/** Shows a printed page on the screen, scaled to fit. Scripts in the page do not run. */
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
