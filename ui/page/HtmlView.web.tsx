import { type SyntheticEvent, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { type HtmlViewProps, PX_PER_MM } from './htmlSheet';

/**
 * Shows a printed page on the screen, scaled to fit. Scripts in the page do not run. `allow-same-origin` is set only so
 * that the page can be measured.
 */
export function HtmlView({ html, widthMm, heightMm = 0, label }: HtmlViewProps) {
  const { space } = useTheme();
  const [room, setRoom] = useState(0);
  const [drawn, setDrawn] = useState({ html: '', width: 0, height: 0 });

  function measure({ currentTarget }: SyntheticEvent<HTMLIFrameElement>) {
    const page = currentTarget.contentDocument?.documentElement;
    if (page) setDrawn({ html, width: page.scrollWidth, height: page.offsetHeight });
  }

  // A page with many columns can be wider than its paper. It is scaled down here, as it is when printed.
  const width = Math.max(Math.ceil(widthMm * PX_PER_MM), drawn.html === html ? drawn.width : 0);
  const height = Math.max(Math.ceil(heightMm * PX_PER_MM), drawn.height + 1);
  const scale = Math.min(Math.max(room - 2 * space[3], 0) / width, 1);
  return (
    <ScrollView
      tabIndex={0}
      contentContainerStyle={{ alignItems: 'center', paddingVertical: space[3] }}
      onContentSizeChange={setRoom}
    >
      <View
        style={{
          width: width * scale,
          height: height * scale,
          overflow: 'hidden',
          boxShadow: '0 1px 6px rgba(0, 0, 0, 0.25)',
        }}
      >
        <iframe
          title={label}
          sandbox="allow-same-origin"
          srcDoc={html}
          tabIndex={-1}
          onLoad={measure}
          style={{
            flex: 'none',
            width,
            height,
            border: 0,
            background: '#fff',
            colorScheme: 'light',
            transform: `scale(${scale})`,
            transformOrigin: '0 0',
          }}
        />
      </View>
    </ScrollView>
  );
}
