import type { ReportActionKind } from '@/features/reports/output/useReportAction';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { useTheme } from '@/ui/theme/ThemeProvider';

interface OutputButtonProps extends ButtonProps {
  readonly kind: ReportActionKind;
  readonly running: ReportActionKind | null;
}

/** Starts a print or an export. While one runs all of them rest, and those of its kind spin. */
export function OutputButton({ kind, running, disabled, style, ...button }: OutputButtonProps) {
  const { space } = useTheme();
  return (
    <Button
      variant="secondary"
      icon={kind === 'print' ? 'printer' : 'file-text'}
      busy={running === kind}
      disabled={disabled || running !== null}
      // Three of them, or two and a heading, share a phone's line.
      style={[{ paddingHorizontal: space[3] }, style]}
      {...button}
    />
  );
}
