// The widget host calls these components as plain functions, so the compiler's hooks would throw.
'use no memo';

import {
  type ClickActionProps,
  FlexWidget,
  ImageWidget,
  type ImageWidgetSource,
  ListWidget,
  TextWidget,
  type TextWidgetStyle,
} from 'react-native-android-widget';

import type { WidgetRow } from './widgetRows';

/** The same whatever the app's theme. */
const COLORS = {
  bg: '#111111',
  card: '#1C1C1E',
  posterBg: '#2A2A2C',
  text: '#FFFFFF',
  sub: '#9A9A9E',
  accent: '#F5C518',
  accentText: '#111111',
  link: '#F5C518',
} as const;

const FILL = 'match_parent';
const CENTRED = { alignItems: 'center', justifyContent: 'center' } as const;

type Props = {
  title: string;
  rows: WidgetRow[];
  showCheck: boolean;
  widgetName: string;
  signedOut: boolean;
  /** Without it a tap only opens the app. */
  openUri?: string;
};

/** The layout of all four home-screen widgets. */
export function ListWidgetView({ title, rows, showCheck, widgetName, signedOut, openUri }: Props) {
  const open: ClickActionProps = openUri
    ? { clickAction: 'OPEN_URI', clickActionData: { uri: openUri } }
    : { clickAction: 'OPEN_APP' };
  return (
    <FlexWidget
      style={{
        width: FILL,
        height: FILL,
        padding: 12,
        borderRadius: 20,
        backgroundColor: COLORS.bg,
      }}
    >
      <FlexWidget
        style={{
          width: FILL,
          height: 30,
          marginBottom: 6,
          flexDirection: 'row',
          alignItems: 'center',
        }}
      >
        <FlexWidget style={{ flex: 1 }}>
          <Line text={title} style={{ fontSize: 17, fontWeight: '700', color: COLORS.text }} />
        </FlexWidget>
        <TextWidget
          {...open}
          text="Open"
          style={{ padding: 6, fontSize: 13, fontWeight: '600', color: COLORS.link }}
        />
      </FlexWidget>
      {signedOut || !rows.length ? (
        <CenterMessage text={signedOut ? 'Sign in to Vondrel' : 'Nothing here yet'} open={open} />
      ) : (
        <ListWidget style={{ width: FILL, height: FILL }}>
          {rows.map((row) => (
            <Row key={row.id} row={row} open={open} showCheck={showCheck} widgetName={widgetName} />
          ))}
        </ListWidget>
      )}
    </FlexWidget>
  );
}

function CenterMessage({ text, open }: { text: string; open: ClickActionProps }) {
  return (
    <FlexWidget {...open} style={{ width: FILL, flex: 1, ...CENTRED }}>
      <TextWidget text={text} style={{ fontSize: 14, color: COLORS.sub }} />
    </FlexWidget>
  );
}

function Line({ text, style }: { text: string; style: TextWidgetStyle }) {
  return <TextWidget text={text} maxLines={1} truncate="END" style={style} />;
}

function WidgetPoster({ uri }: { uri: string | null }) {
  const box = { width: 40, height: 56 };
  if (!uri) {
    return <FlexWidget style={{ ...box, borderRadius: 6, backgroundColor: COLORS.posterBg }} />;
  }
  return (
    <ImageWidget
      // A file, which the host reads too although its types don't say so.
      image={uri as ImageWidgetSource}
      imageWidth={box.width}
      imageHeight={box.height}
      radius={6}
      resizeMode="cover"
      style={box}
    />
  );
}

type RowProps = Pick<Props, 'showCheck' | 'widgetName'> & {
  row: WidgetRow;
  open: ClickActionProps;
};

function Row({ row, open, showCheck, widgetName }: RowProps) {
  // A list item is drawn without its margins, so the gap is the padding of a wrapper.
  return (
    <FlexWidget style={{ width: FILL, paddingBottom: 8 }}>
      <FlexWidget
        style={{
          width: FILL,
          height: 72,
          flexDirection: 'row',
          alignItems: 'center',
          paddingHorizontal: 8,
          borderRadius: 14,
          backgroundColor: COLORS.card,
        }}
      >
        <FlexWidget
          {...open}
          style={{ flex: 1, height: FILL, flexDirection: 'row', alignItems: 'center' }}
        >
          <WidgetPoster uri={row.poster} />
          <RowTexts row={row} />
        </FlexWidget>
        {showCheck && row.checkable && (
          <FlexWidget
            clickAction="CHECK"
            clickActionData={{ id: row.id, widget: widgetName, episode: row.line1 }}
            accessibilityLabel={`Mark ${row.title ?? ''} ${row.line1} watched`}
            style={{
              width: 44,
              height: 44,
              borderRadius: 22,
              backgroundColor: COLORS.accent,
              ...CENTRED,
            }}
          >
            <TextWidget
              text="✓"
              style={{ fontSize: 20, fontWeight: '700', color: COLORS.accentText }}
            />
          </FlexWidget>
        )}
      </FlexWidget>
    </FlexWidget>
  );
}

function RowTexts({ row: { title, line1, behind, line2 } }: { row: WidgetRow }) {
  return (
    <FlexWidget style={{ flex: 1, paddingHorizontal: 10 }}>
      <Line text={title ?? ''} style={{ fontSize: 15, fontWeight: '600', color: COLORS.text }} />
      <FlexWidget style={{ flexDirection: 'row' }}>
        {!!line1 && <Line text={line1} style={{ fontSize: 13, color: COLORS.sub }} />}
        {behind > 0 && (
          <Line
            text={`  +${behind}`}
            style={{ fontSize: 13, fontWeight: '600', color: COLORS.accent }}
          />
        )}
      </FlexWidget>
      {!!line2 && <Line text={line2} style={{ fontSize: 12, color: COLORS.sub }} />}
    </FlexWidget>
  );
}
