import { Linking, type TextProps } from 'react-native';

/** Makes a run of text a link that opens in the browser. */
export function textLink(url: string): TextProps {
  return {
    accessibilityRole: 'link',
    onPress: () => {
      Linking.openURL(url).catch(() => {});
    },
  };
}
