import { inject, Injectable } from '@angular/core';
import { ActivatedRouteSnapshot, Resolve } from '@angular/router';
import { catchError, defaultIfEmpty, Observable, of } from 'rxjs';
import { ScriptService } from './script.service';

/** Loads the libraries that a route names (`data.lib`) before it opens. */
@Injectable({ providedIn: 'root' })
export class ScriptsResolver implements Resolve<unknown> {
  private readonly scripts = inject(ScriptService);

  resolve(route: ActivatedRouteSnapshot): Observable<unknown> {
    const names: string[] = route.data['lib'] ?? [];
    // A page without one of its libraries serves better than no page.
    return this.scripts.loadScripts(...names).pipe(
      catchError(() => of(null)),
      defaultIfEmpty(null),
    );
  }
}
