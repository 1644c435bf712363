/** After Enter a field gives up the focus, which closes a phone's keyboard. Elsewhere it keeps it. */
export const submitProps: object = matchMedia('(pointer: coarse)').matches
  ? {}
  : { blurOnSubmit: false };
