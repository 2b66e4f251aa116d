import { Directive, ElementRef, type WritableSignal, afterRenderEffect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationError, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { PictureService } from '../../core/media/pictures/picture.service';
import { LocalFiles } from '../../editing/media/local-files';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import { PanelTemplateOperators } from '../creation/panel-template-operators';
import { PanelTemplateService } from '../creation/panel-template.service';

/** In which somebody writes; not those for numbers. */
const TEXT_FIELD = 'input:is([type="text"], [type="url"], :not([type])):not([readonly], [role])';

/** GIFs may be animated, drawings have no size, and only the service can read HEIC. */
const READ_WHOLE = /\.(gif|svg|heic)$/i;

export interface ChosenPicture {
  /** As it was chosen, until it has been read. */
  file: File;
  /** Where it can be seen once it has been read. */
  address?: string;
}

/** What the forms of all templates do alike: they read photos, and have the panel made of what they hold. */
@Directive()
export abstract class PanelTemplateFormBase {
  protected readonly panelTemplateService = inject(PanelTemplateService);
  protected readonly work = inject(WorkUnderWay);
  private readonly operators = inject(PanelTemplateOperators);
  private readonly pictureService = inject(PictureService);
  protected readonly localFiles = inject(LocalFiles);
  protected readonly toastService = inject(ToastService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Counted from 1. */
  protected readonly activeStep = signal(1);
  private isMade = false;
  private isLeaving = false;

  private readonly creation = action(() => this.create(), {
    failure: () => ({ summary: 'Taste nicht erstellt', detail: `${this.operators.failure} Ihre Eingaben sind noch da.` }),
    done: (isMade) => {
      this.isMade = isMade;
      if (isMade) void this.panelTemplateService.navigateBack();
      else if (!this.isLeaving) this.operators.setStep(0);
    },
  });

  constructor() {
    protectChanges(() => !this.isMade && this.hasEntries(), {
      undo: () => {
        // It takes a moment: nobody should find the form again, and take it for kept.
        this.isLeaving = true;
        return this.panelTemplateService.abandon();
      },
    });
    // The next screen couldn't be opened: people go on here.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationError),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.isLeaving = false;
        if (!this.creation.isRunning()) this.operators.setStep(0);
      });
    afterRenderEffect(() => {
      const field = this.activeStep() ? this.element.querySelector<HTMLInputElement>(TEXT_FIELD) : null;
      field?.focus();
      // Whoever writes replaces what was only suggested. The form fills its fields a moment later.
      queueMicrotask(() => field?.select());
    });
  }

  /** Something would be lost if the form were left. */
  protected abstract hasEntries(): boolean;

  /** Hands over what the form holds, and so what people see, to the new panel. */
  protected abstract fill(): void | Promise<void>;

  /** @param accept makes the panel; otherwise nothing comes of it */
  protected close(accept: boolean): void {
    if (accept) this.creation.run();
    else void this.panelTemplateService.navigateBack();
  }

  /**
   * Reads a photo as a screen can show it: a phone's own would be too much for the memory by the dozen. Gives nothing for one
   * that can't be opened, and says so.
   */
  protected async readPicture(file: File): Promise<File | undefined> {
    const read = () => this.pictureService[READ_WHOLE.test(file.name) ? 'loadPicture' : 'clampImageSize'](file, file.name);
    try {
      return await this.work.run({}, read);
    } catch (error) {
      showFailure(this.toastService, { summary: 'Bild nicht lesbar', detail: `"${file.name}" kann nicht geöffnet werden.` }, error);
      return undefined;
    }
  }

  /**
   * Puts a photo in its place at once, and reads it meanwhile. When it can't be opened, the one before is back. Says whether the
   * photo has stayed.
   */
  protected choosePicture(file: File, place: WritableSignal<ChosenPicture | undefined>): Promise<boolean> {
    const former = place();
    const chosen = { file };
    place.set(chosen);
    return this.work.run({ text: 'Das Foto wird gelesen …' }, async () => {
      const read = await this.readPicture(file);
      if (place() !== chosen) return false; // somebody has chosen another one
      place.set(read ? { file: read, address: this.localFiles.addressOf(read) } : former?.address ? former : undefined);
      return !!read;
    });
  }

  /** What a former step had was taken away: people go on there, or the last button would stay off and not say why. */
  protected stayBefore(step: number): void {
    this.activeStep.update((active) => Math.min(active, step - 1));
  }

  /** Gives false when people have to see to something first; they know of it. */
  private async create(): Promise<boolean> {
    this.operators.setStep(1);
    try {
      // Whoever is quick has photos that are still being read.
      if (!(await this.work.finish())) return false;
      this.panelTemplateService.discard();
      await this.fill();
      return !!(await firstValueFrom(this.panelTemplateService.save(), { defaultValue: undefined }));
    } catch (error) {
      this.operators.setStep(0);
      throw error;
    }
  }
}
