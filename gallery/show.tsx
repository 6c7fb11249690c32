import { ComponentType, useState } from 'react';

import { Button } from '#/components/controls/Button';

// A page of the gallery shows one component in its states. Each state is a small component of its own, drawn in a region
// named after it. `show` makes them from plain properties; what needs more is written out (see `pages/useConfirm.tsx`).

/** Notes what the component last told its host. */
export type Tell = (name: string, ...values: readonly unknown[]) => void;
export type State = ComponentType<{ tell: Tell }>;

export type Page = {
  /** One named "focused" gets the focus when the page opens. */
  states: Readonly<Record<string, State>>;
  /** Needs the window's whole width. */
  wide?: boolean;
  /** Its first state has the window for itself, as a screen of the app. */
  full?: boolean;
  /** For a component that fills its place: the place's height. */
  height?: number;
};

/** What the host's properties become after a message; null: it draws the component no longer. */
type Hears<Props> = {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- any handler, whatever it is given
  [Name in keyof Props as NonNullable<Props[Name]> extends (...values: any) => unknown ? Name : never]?: (
    values: Parameters<Extract<Props[Name], (...values: never) => unknown>>,
    now: Props,
  ) => Partial<Props> | null;
};

type Description<Props> = {
  hears: Hears<Props>;
  /** What all states share. */
  common?: Partial<Props>;
  states: Readonly<Record<string, Partial<Props> & HostHabits>>;
  /** It covers the screen: each state is opened by a button. With a number it goes by itself, after so many ms. */
  opens?: boolean | number;
  wide?: boolean;
  height?: number;
};

type HostHabits = {
  /** The host keeps a change only after so many ms. */
  slowHost?: number;
  /** The host answers false and keeps nothing. */
  refusingHost?: boolean;
};

/** For `hears`: the host takes note and changes nothing. */
export const noted = () => ({});
/** For `hears`: the host closes it. */
export const closes = () => null;

export function show<Props extends object>(
  component: ComponentType<Props>,
  { hears, common, states, opens = false, wide, height }: Description<Props>,
): Page {
  const stateOf = (given: Partial<Props> & HostHabits): State =>
    function Shown({ tell }) {
      const [open, setOpen] = useState(false);
      const close = () => setOpen(false);
      const press = () => {
        setOpen(!open);
        if (typeof opens === 'number') setTimeout(close, opens);
      };
      const onClose = opens ? close : noted;
      return (
        <>
          {opens !== false && <Button buttonText="Open" onButtonPress={press} />}
          {(open || opens === false) && (
            <Hosted {...{ component, hears, tell, onClose }} given={{ ...common, ...given }} />
          )}
        </>
      );
    };
  return {
    states: Object.fromEntries(Object.entries(states).map(([name, given]) => [name, stateOf(given)])),
    wide,
    height,
  };
}

type HostedProps<Props> = {
  component: ComponentType<Props>;
  hears: Hears<Props>;
  given: Partial<Props> & HostHabits;
  tell: Tell;
  onClose: () => void;
};

function Hosted<Props extends object>({ component: Piece, hears, given, tell, onClose }: HostedProps<Props>) {
  const { slowHost = 0, refusingHost = false, ...fixed } = given;
  const [kept, setKept] = useState<Partial<Props>>({});
  // The states name the properties that a component needs; the types can't see them meet.
  const props = { ...fixed, ...kept } as Props;

  const handlers = Object.entries(hears).map(([name, hear]) => {
    const handler = (...values: unknown[]) => {
      tell(name, ...values);
      if (refusingHost) return false;
      const change = (hear as (values: unknown[], now: Props) => Partial<Props> | null)(values, props);
      const keep = () => (change === null ? onClose() : setKept((now) => ({ ...now, ...change })));
      if (slowHost > 0) setTimeout(keep, slowHost);
      else keep();
      return true;
    };
    return [name, handler] as const;
  });
  return <Piece {...props} {...Object.fromEntries(handlers)} />;
}
