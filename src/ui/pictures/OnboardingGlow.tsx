import { type GlowProps, RadialGlow } from './RadialGlow';

/** The glow behind a badge, and behind the mark on the first run's last step. */
export function OnboardingGlow(props: Partial<GlowProps>) {
  return <RadialGlow size={220} opacities={[0.32, 0.1]} midpoint={0.45} {...props} />;
}
