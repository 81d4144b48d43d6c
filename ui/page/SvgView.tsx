import { useMemo } from 'react';
import { WebView } from 'react-native-webview';
import { type SvgViewProps, svgFill } from './svgFill';

const clear = { backgroundColor: 'transparent' };

/**
 * Shows an SVG that was made for printing, scaled to fill its parent. A web view draws it, as for printing, with
 * scripts off.
 */
export function SvgView({ svg }: SvgViewProps) {
  const source = useMemo(() => {
    const head = '<meta charset="utf-8"><meta name="viewport" content="width=device-width">';
    return { html: `<!doctype html><html><head>${head}</head><body>${svgFill(svg)}</body></html>` };
  }, [svg]);
  return <WebView source={source} javaScriptEnabled={false} scrollEnabled={false} style={clear} />;
}
