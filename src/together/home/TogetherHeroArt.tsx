import { useId } from 'react';
import { View } from 'react-native';
import Svg, {
  Circle,
  Defs,
  G,
  LinearGradient,
  Path,
  RadialGradient,
  Rect,
  Stop,
} from 'react-native-svg';

const POPCORN = [
  [56, 88],
  [63, 84],
  [70, 84],
  [76, 88],
  [66, 89],
];

/** A sofa with a clapperboard and popcorn. */
export function TogetherHeroArt({ width = 132, height = 116 }) {
  const id = useId();
  const gold = `url(#${id}gold)`;
  return (
    <View aria-hidden>
      <Svg width={width} height={height} viewBox="0 0 132 116">
        <Defs>
          <RadialGradient id={`${id}glow`}>
            <Stop offset="0" stopColor="#F7C81D" stopOpacity={0.4} />
            <Stop offset="1" stopColor="#F7C81D" stopOpacity={0} />
          </RadialGradient>
          <LinearGradient id={`${id}gold`} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor="#FFDF66" />
            <Stop offset="1" stopColor="#D99E00" />
          </LinearGradient>
        </Defs>
        <Circle cx={66} cy={58} r={58} fill={`url(#${id}glow)`} />
        <G transform="rotate(14 100 28)">
          <Rect x={80} y={20} width={40} height={28} rx={3} fill="#3A3320" />
          <Rect x={80} y={10} width={40} height={8} rx={2} fill="#3A3320" />
          <Path d="M86 10h6l-4 8h-6zM98 10h6l-4 8h-6zM110 10h6l-4 8h-6z" fill="#FFDF66" />
          <Path d="M86 27h28M86 33h18" stroke="#FFDF66" strokeWidth={2} strokeLinecap="round" />
        </G>
        <Path d="M26 90v9M106 90v9" stroke="#8A6500" strokeWidth={5} strokeLinecap="round" />
        <Rect x={24} y={40} width={41} height={36} rx={10} fill={gold} />
        <Rect x={67} y={40} width={41} height={36} rx={10} fill={gold} />
        <Rect x={22} y={70} width={88} height={22} rx={7} fill={gold} />
        <Rect x={11} y={58} width={17} height={34} rx={8} fill={gold} />
        <Rect x={104} y={58} width={17} height={34} rx={8} fill={gold} />
        {POPCORN.map(([x, y]) => (
          <Circle key={x} cx={x} cy={y} r={5.5} fill="#FFF6D6" />
        ))}
        <Path d="M48 90h36l-5 20H53z" fill="#8A6500" />
        <Path d="M58 90l2 20M66 90v20M74 90l-2 20" stroke="#FFDF66" strokeWidth={2.5} />
      </Svg>
    </View>
  );
}
