import { Text, type TextProps } from './Text';

export interface NameTextProps extends Omit<TextProps, 'children'> {
  readonly children: string;
}

/** A name on one line. Where it is too long its middle is left out: "5 kg" at its end tells it from the next. */
export const NameText = (props: NameTextProps) => <Text numberOfLines={1} ellipsizeMode="middle" {...props} />;
