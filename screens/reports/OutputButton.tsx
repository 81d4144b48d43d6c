import type { ReportActionKind } from '@/features/reports/output/useReportAction';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { useTheme } from '@/ui/theme/ThemeProvider';

interface OutputButtonProps extends ButtonProps {
  readonly kind: ReportActionKind;
  readonly running: ReportActionKind | null;
}

/** Prints or exports a report. Disabled while a report is being printed or exported. */
export function OutputButton({ kind, running, disabled, style, ...button }: OutputButtonProps) {
  const { space } = useTheme();
  return (
    <Button
      variant="secondary"
      icon={kind === 'print' ? 'printer' : 'file-text'}
      busy={running === kind}
      disabled={disabled || running !== null}
      // Less padding than usual, so that three of these buttons, or two and a heading, fit on a phone's line.
      style={[{ paddingHorizontal: space[3] }, style]}
      {...button}
    />
  );
}
