import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { MobileActionService } from '../mobile-action/mobile-action.service';
import { InputMobileSearchDirective } from './input-mobile-search.directive';
import { SearchComponent } from './search.component';

describe('SearchComponent', () => {
  let fixture: ComponentFixture<SearchComponent>;
  let heard: string[];

  const type = (text: string) => {
    const box = fixture.nativeElement.querySelector('input') as HTMLInputElement;
    box.value = text;
    box.dispatchEvent(new Event('input'));
    box.dispatchEvent(new Event('keyup'));
  };
  const pause = () => vi.advanceTimersByTime(400);

  beforeEach(() => {
    vi.useFakeTimers();
    heard = [];
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    fixture = TestBed.createComponent(SearchComponent);
    fixture.componentInstance.filterText.subscribe((text) => heard.push(text));
    fixture.detectChanges();
  });

  afterEach(() => vi.useRealTimers());

  it('tells a text once, after a pause, and nothing when it is as before', () => {
    type('a');
    type('');
    pause();
    type('an');
    type('anna');
    pause();
    type('anna');
    pause();
    fixture.componentInstance.clearSearchInput();
    pause();
    expect(heard).toEqual(['anna', '']);
  });

  it('clears a text that the page itself had put into the box', () => {
    fixture.componentRef.setInput('searchText', 'kept from last time');
    fixture.detectChanges();
    pause();
    expect(heard).toEqual([]);
    fixture.nativeElement.querySelector('button').click();
    pause();
    expect(heard).toEqual(['']);
  });

  it('takes the text of the header on phones', async () => {
    await Promise.resolve();
    const box = TestBed.inject(MobileActionService)._inputMobileSearchOptions as unknown as InputMobileSearchDirective;
    box.mobileSearchValueChange.emit('anna');
    box.fireKeyUp();
    pause();
    expect(heard).toEqual(['anna']);
  });
});
