import {
  type ComponentRef,
  Directive,
  type EmbeddedViewRef,
  type ResourceRef,
  TemplateRef,
  ViewContainerRef,
  computed,
  effect,
  inject,
  input,
  untracked,
} from '@angular/core';
import { failureText } from '../../core/dialogs/toast/request-failure';
import { LoadStateComponent } from './load-state.component';

interface LoadedContext<T> {
  $implicit: T;
}

/**
 * Shows its element once something has loaded, and until then, or when it failed or is empty, says so:
 * `<table *frontendLoaded="users; let users; failure: 'Die Benutzer konnten nicht geladen werden.'; empty: 'Noch keine Benutzer.'">`
 * with `users = rxResource({ stream: () => this.userService.getAll() })`.
 */
@Directive({ selector: '[frontendLoaded]' })
export class LoadedDirective<T> {
  private readonly template = inject<TemplateRef<LoadedContext<NonNullable<T>>>>(TemplateRef);
  private readonly container = inject(ViewContainerRef);

  readonly frontendLoaded = input.required<ResourceRef<T>>();
  readonly frontendLoadedFailure = input.required<string>();
  /** Said of an empty list; without it the list itself is shown. */
  readonly frontendLoadedEmpty = input<string>();

  private readonly state = computed(() => {
    const resource = this.frontendLoaded();
    if (resource.error()) return 'failed';
    if (!resource.hasValue()) return 'loading';
    const value: unknown = resource.value();
    return Array.isArray(value) && !value.length && this.frontendLoadedEmpty() !== undefined ? 'empty' : 'loaded';
  });

  private contents?: EmbeddedViewRef<LoadedContext<NonNullable<T>>>;
  private loadState?: ComponentRef<LoadStateComponent>;

  constructor() {
    effect(() => {
      const state = this.state();
      if (state === 'loaded') this.showContents(this.frontendLoaded().value() as NonNullable<T>);
      else this.showState(state, this.textOf(state));
    });
  }

  /** Tells templates the type of what was loaded. */
  static ngTemplateContextGuard<T>(_directive: LoadedDirective<T>, _context: unknown): _context is LoadedContext<NonNullable<T>> {
    return true;
  }

  private textOf(state: 'loading' | 'failed' | 'empty'): string {
    if (state === 'failed') return `${this.frontendLoadedFailure()} ${failureText(this.frontendLoaded().error())}`;
    return (state === 'empty' && this.frontendLoadedEmpty()) || '';
  }

  private showContents(value: NonNullable<T>): void {
    if (!this.contents) {
      this.clear();
      this.contents = untracked(() => this.container.createEmbeddedView(this.template, { $implicit: value }));
    }
    this.contents.context.$implicit = value;
    this.contents.markForCheck();
  }

  private showState(state: 'loading' | 'failed' | 'empty', text: string): void {
    if (!this.loadState) {
      this.clear();
      this.loadState = untracked(() => this.container.createComponent(LoadStateComponent));
      this.loadState.instance.retry.subscribe(() => this.frontendLoaded().reload());
    }
    this.loadState.setInput('state', state);
    this.loadState.setInput('text', text);
  }

  private clear(): void {
    this.container.clear();
    this.contents = this.loadState = undefined;
  }
}
