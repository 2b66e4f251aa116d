/*
 * Checks which pop-ups are told to hide, and in which order, when managers that share a supervisor
 * are shown or toggled. Only the `hide$` streams are recorded, so no component is needed.
 */
import { OverlayManager } from './overlay-manager';
import { OverlaySupervisor } from './overlay-supervisor';

function setup() {
  const supervisor = new OverlaySupervisor();
  const hidden: string[] = [];
  const create = (name: string) => {
    const manager = new OverlayManager();
    manager.hide$.subscribe(() => hidden.push(name));
    return manager;
  };
  // `position` is a child of `picture` and isn't registered, so it can be hidden only through its
  // parent.
  const [picture, text, position] = [create('picture'), create('text'), create('position')];
  picture.addChild(position);
  supervisor.register(picture, text);
  const target = document.createElement('button');
  return { supervisor, picture, text, hidden, event: new Event('click'), target };
}

it('closes the other pop-ups with their children when one opens', () => {
  const { text, hidden, event, target } = setup();
  text.show(event, target);
  expect(hidden).toEqual(['picture', 'position']);
});

it('keeps its children open when it is shown, and closes them when it is toggled', () => {
  const { picture, hidden, event, target } = setup();
  picture.show(event, target);
  expect(hidden).toEqual(['text']);
  picture.toggle(event);
  // The second `text` comes from the toggle: hiding is announced even to a pop-up already hidden.
  expect(hidden).toEqual(['text', 'text', 'position']);
});

it('leaves deregistered pop-ups alone', () => {
  const { supervisor, picture, text, hidden, event, target } = setup();
  // `text` is now registered twice; one call to `deregister` removes both entries.
  supervisor.register(text);
  supervisor.deregister(text);
  picture.show(event, target);
  text.show(event, target);
  expect(hidden).toEqual([]);
});
