/*
 * Checks when a picture box grows and shrinks, by comparing the inline styles of its button with
 * two expected looks. One test drives the box through its isPlaying input, the other through
 * touches and a faked clock.
 */
import { TestBed } from '@angular/core/testing';
import { DefaultBoxedContentStyle } from '../../model/options/default-boxed-content-style';
import { BoxLocation } from '../../model/contents/box-location';
import { BoxedPictureContent } from '../../model/contents/boxed-picture-content';
import { ScalingMode } from '../../model/options/scaling-mode';
import { fakeServices } from '../../testing/core-service';
import { PictureBoxContentComponent } from './picture-box-content.component';

/**
 * An active border of 0 keeps the grown geometry free of border shares, so its numbers follow from
 * location and scaling alone.
 */
const frame = { ...DefaultBoxedContentStyle, active: { ...DefaultBoxedContentStyle.active, borderSize: 0 } };
const picture = { filePath: 'http://core/files/pictures/1', style: { scaleType: ScalingMode.ScaleToFit, size: 100 } };
const audio = { file: 'a', volume: 1, startsAt: 0 };

function setup({ hasAudio }: { hasAudio: boolean }) {
  fakeServices();
  const fixture = TestBed.createComponent(PictureBoxContentComponent);
  const location = new BoxLocation(30, 30, 20, 20);
  const box = new BoxedPictureContent(1, location, 0.25, hasAudio ? audio : null, picture, frame, true, false, 0);
  fixture.componentRef.setInput('pictureBox', box);
  const heard: unknown[] = [];
  fixture.componentInstance.playAudio.subscribe((content) => heard.push(content));
  fixture.detectChanges();
  const element: HTMLElement = fixture.nativeElement;
  // Renders first: a touch or a timer only changes signals, and the styles would still be the old
  // ones.
  const look = () => {
    fixture.detectChanges();
    const { top, width } = element.querySelector('button')!.style;
    return { top, width, isHidden: element.querySelector('img')!.style.visibility === 'hidden' };
  };
  return { fixture, look, heard, touch: () => element.querySelector('button')!.click() };
}

const resting = { top: 'calc(30% - 3px)', width: 'calc(20% + 6px)', isHidden: true };
/**
 * Scaling 0.25 means growth 1.25: the height of 20% gains 5%, half of it above, so the top moves
 * from 30% to 27.5%. The expressions are written as the DOM gives them back, not as the component
 * builds them.
 */
const grown = { top: 'calc(27.5%)', width: 'calc(1.25 * (20% + 0px))', isHidden: false };

it('asks for its sound when it is touched, and is large while that plays', () => {
  const { fixture, look, heard, touch } = setup({ hasAudio: true });
  touch();
  expect(heard).toEqual([audio]);
  // The touch alone changes nothing here; the box waits for its parent to report that the sound
  // plays.
  expect(look()).toEqual(resting);
  fixture.componentRef.setInput('isPlaying', true);
  expect(look()).toEqual(grown);
});

it('grows for a while without a sound, longer when it is touched again', () => {
  // Must come before the first touch, or the box would start a real timer that the faked clock
  // can't advance.
  vi.useFakeTimers();
  const { look, touch } = setup({ hasAudio: false });
  touch();
  vi.advanceTimersByTime(5000);
  // Moves the end from 6000 to 11000. At 10000 the box is therefore still grown, and at 11100 it
  // rests.
  touch();
  vi.advanceTimersByTime(5000);
  expect(look()).toEqual(grown);
  vi.advanceTimersByTime(1100);
  expect(look()).toEqual(resting);
  vi.useRealTimers();
});
