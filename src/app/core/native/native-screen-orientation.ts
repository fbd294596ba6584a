/** Phones stay upright; tablets may turn. */
export class NativeScreenOrientation {
  constructor(window: Window) {
    if (isTablet(window.navigator)) return;
    window.document.addEventListener('deviceready', () => void lockUpright());
  }
}

async function lockUpright(): Promise<void> {
  const { ScreenOrientation } = await import('@capacitor/screen-orientation');
  await ScreenOrientation.lock({ orientation: 'portrait' });
}

/** An Android tablet is the one without "Mobile"; a newer iPad says that it is a Mac with a touch screen. */
function isTablet({ userAgent, maxTouchPoints }: Navigator): boolean {
  return (
    /iPad/.test(userAgent) ||
    (/Macintosh/.test(userAgent) && maxTouchPoints > 1) ||
    (/Android/.test(userAgent) && !/Mobile/.test(userAgent))
  );
}
