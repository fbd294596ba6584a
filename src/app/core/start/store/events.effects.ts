import { inject, Injectable } from '@angular/core';
import { createEffect } from '@ngrx/effects';
import { fromEvent, map } from 'rxjs';
import { WINDOW } from '../../settings/window';
import { EventsActions, KeyboardEvent } from './events';

/** Turns what happens to the window into actions that any screen can listen to. */
@Injectable()
export class EventsEffects {
  private readonly window = inject(WINDOW);

  readonly keyboardDidHide$ = createEffect(() =>
    fromEvent<KeyboardEvent>(this.window, 'keyboardDidHide').pipe(map((payload) => EventsActions.keyboardDidHide({ payload }))),
  );

  readonly windowResize$ = createEffect(() =>
    fromEvent<Event>(this.window, 'resize').pipe(map((payload) => EventsActions.windowResize({ payload }))),
  );
}
