import { Text, type TextProps } from './Text';

export interface NameTextProps extends Omit<TextProps, 'children'> {
  readonly children: string;
}

/**
 * A name on one line. If it is too long, its middle is left out, because names often differ only at the end, such as "5
 * kg".
 */
export const NameText = (props: NameTextProps) => <Text numberOfLines={1} ellipsizeMode="middle" {...props} />;
