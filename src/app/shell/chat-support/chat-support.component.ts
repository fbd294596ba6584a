import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { BehaviorSubject, catchError, delay, EMPTY, Subject } from 'rxjs';
import { ScriptService } from '@app/core/scripts/script.service';
import { environment } from '@app/core/settings/environment';
import { settings } from '@app/core/settings/settings';
import { WINDOW } from '@app/core/settings/window';
import { BrandedAppService } from '@app/core/start/branded-app.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ChatWindow } from './live-chat';

/** The chat's script goes on setting itself up after it has arrived. */
const SETTING_UP = 2000;
const OPENING = 500;

/** Connects the signed-in area to the support chat. After the first chat a button stays that opens its window again. */
@Component({
  selector: 'pn-chat-support',
  imports: [CdkDrag, CdkDragHandle, IconComponent, TranslatePipe],
  templateUrl: './chat-support.component.html',
  styleUrl: './chat-support.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChatSupportComponent {
  isVisiable = false;
  private readonly window = inject(WINDOW) as Window & ChatWindow;
  private readonly globals = inject(Globals);
  private readonly brandedApp = inject(BrandedAppService);
  private readonly translate = inject(TranslateService);
  private readonly scripts = inject(ScriptService);
  /** Tells each new listener at once whether the chat can be started. */
  private readonly loaded = new BehaviorSubject(false);

  constructor() {
    const start = new Subject<void>();
    inject(EventEmitterService).addListener('chatSupport', { start, loaded: this.loaded });
    start.pipe(takeUntilDestroyed()).subscribe(() => this.startChat());
    if (environment.production && settings.supportChatUrl && settings.keys.supportChat) this.load();
  }

  startChat(): void {
    const chat = this.window.$zopim?.livechat;
    if (!chat) return;
    const user = this.globals.currentUserSettingsVm;
    chat.window.show();
    chat.setName(user?.CurrentMemberFullName ?? '');
    chat.setEmail(user?.UserEmail ?? '');
    chat.theme.setColor(this.brandedApp.color);
    chat.theme.reload();
    if (this.translate.isRtl) chat.window.setPosition('bl');
    setTimeout(() => (this.isVisiable = true), OPENING);
  }

  closeChat(): void {
    this.isVisiable = false;
  }

  private load(): void {
    this.scripts
      .loadScript('chatSupport')
      .pipe(
        delay(SETTING_UP),
        catchError(() => EMPTY),
      )
      .subscribe(() => this.loaded.next(true));
  }
}
