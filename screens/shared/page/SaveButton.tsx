import { useT } from '@/core/messages/useT';
import { Button, type ButtonProps } from '@/ui/controls/Button';

const whole = { flex: 1 };

/** The "Save" button at the bottom of a sheet. */
export function SaveButton(button: ButtonProps) {
  return <Button variant="success" icon="check" label={useT()('save')} style={whole} {...button} />;
}
