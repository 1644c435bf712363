import { createNavigationContainerRef, type ParamListBase } from '@react-navigation/native';

/** The app's one navigation handle, for code outside screens. */
export const navigationRef = createNavigationContainerRef<ParamListBase>();

declare global {
  namespace ReactNavigation {
    // Routes are addressed by name from every stack; each screen types the parameters it reads.
    interface RootParamList {
      [route: string]: object | undefined;
    }
  }
}
