/*
 * Passes each update to whoever is subscribed at that moment; a later subscriber hears nothing of
 * it.
 */
import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Tells that the user's permissions changed. */
@Injectable({ providedIn: 'root' })
export class PermissionSecurityService {
  readonly status = new Subject<void>();
  readonly statusChanged = this.status.asObservable();

  update(): void {
    this.status.next();
  }
}
