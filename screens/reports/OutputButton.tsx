import type { ReportActionKind } from '@/features/reports/output/useReportAction';
import { Button, type ButtonProps } from '@/ui/controls/Button';
import { useTheme } from '@/ui/theme/ThemeProvider';

interface OutputButtonProps extends ButtonProps {
  readonly kind: ReportActionKind;
  readonly running: ReportActionKind | null;
}

/**
 * Prints or exports a report. While a report is being printed or exported, all these buttons are disabled, and the
 * buttons for the running `kind` show a spinner.
 */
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
