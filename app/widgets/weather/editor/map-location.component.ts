/*
 * Lets somebody settle on a place by searching for an address, touching the map or keeping the
 * start, and gives it a name. A start or a search result goes through take, which sets the name
 * and then the coordinates; a touch on the map goes straight to pick and changes only the
 * coordinates. Both end in report, which emits the complete settings. Answers can arrive late, so
 * the code that receives them checks what has been typed or placed meanwhile.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, DestroyRef, type OnInit, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import type { LatLngLiteral } from 'leaflet';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { type Observable, catchError, finalize, map, of, switchMap, tap } from 'rxjs';
import { Dialogs } from '../../../core/dialogs/dialogs';
import { focusKeeper } from '../../../core/dialogs/focus-return';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { LocationPrefixOptions, type LocationSettings } from '../../../model/widgets/weather-settings';
import { type Address, AddressService, type FoundAddress } from './address.service';
import { PlaceMapComponent } from './place-map.component';

/**
 * Taken when the current location can't be had, so that there is still a place to show and report.
 */
const leer: Address = { city: 'Leer (Ostfriesland)', latitude: 53.233215, longitude: 7.4567556 };

/** Where the weather is shown for: found by its address or on the map, and named as people call it. */
@Component({
  selector: 'widget-map',
  imports: [Button, FormsModule, InputText, PlaceMapComponent, Select],
  templateUrl: './map-location.component.html',
  styleUrl: './map-location.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapLocationComponent implements OnInit {
  private readonly addressService = inject(AddressService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly keepFocus = focusKeeper();

  /** Without it the editor starts where the user is. */
  readonly initialLocation = input<LocationSettings>();
  /**
   * Emits complete settings each time, not just what has changed, and nothing before a place is
   * known.
   */
  readonly locationSettings = output<LocationSettings>();

  protected readonly prefixes = signal(LocationPrefixOptions);
  protected readonly searchText = signal('');
  /** Whoever went on now would keep the place that he had before. */
  readonly isSearching = signal(false);
  protected readonly prefix = signal(LocationPrefixOptions[0]);
  protected readonly name = signal('');
  /** Somebody has written a name since the last search began. */
  private isNamed = false;
  /** Absent until the start is known. */
  protected readonly place = signal<LatLngLiteral | undefined>(undefined);

  /**
   * Inputs have no values yet in the constructor, so the start is read here.
   */
  ngOnInit(): void {
    const start = this.initialLocation();
    if (start) {
      // Compared by value, because a stored prefix may be another object than the option in the
      // list.
      const known = LocationPrefixOptions.find(({ value }) => value === start.locationPrefix.value);
      // One that this version doesn't know stays unless somebody chooses another.
      if (!known) this.prefixes.set([start.locationPrefix, ...LocationPrefixOptions.slice(1)]);
      // Has to come before take, which reports at once and would otherwise send the default
      // prefix.
      this.prefix.set(known ?? start.locationPrefix);
      this.take({ city: start.location, latitude: start.lat, longitude: start.lng });
      return;
    }
    // A failure is told and replaced by the fallback place, so the subscriber gets an address
    // either way.
    this.addressService
      .getCurrentLocation()
      .pipe(
        catchError((error: unknown) => {
          this.tell(error, 'Fehler bei Ortssuche', 'Der aktuelle Ort konnte nicht ermittelt werden');
          return of(leer);
        }),
        takeUntilDestroyed(this.destroyRef),
      )
      // Somebody may have found or named his place meanwhile.
      .subscribe((address) => this.place() ?? this.take({ ...address, city: this.name() || address.city }));
  }

  protected search(): void {
    const text = this.searchText();
    // One search at a time: a second answer could otherwise overwrite the first, or open another
    // dialog over it.
    if (!text || this.isSearching()) return;
    this.isSearching.set(true);
    // From here on only a name typed during this search outlives the result; an older one gives
    // way to the city that is found.
    this.isNamed = false;
    // An empty list emits nothing further, so place and name stay as they are. A single address
    // passes straight through, because switchMap unpacks the array, and from two on the dialog
    // decides. The searching flag stays set until that stream ends, by result, error or
    // destruction.
    this.addressService
      .getAddressInfo(text)
      .pipe(
        tap((addresses) => {
          if (!addresses.length) this.toastService.warn('Keine Ergebnisse gefunden', 'Der gesuchte Ort konnte nicht gefunden werden');
        }),
        catchError((error: unknown) => {
          this.tell(error, 'Fehler bei Addresssuche', 'Es ist ein Fehler bei der Addressuche aufgetreten');
          // This comes after the tap, so a failed search isn't also announced as one without
          // results.
          return of([]);
        }),
        switchMap((addresses) => (addresses.length > 1 ? this.choose(addresses) : addresses)),
        finalize(() => this.isSearching.set(false)),
        this.keepFocus(),
        takeUntilDestroyed(this.destroyRef),
      )
      // Somebody may have named the place meanwhile.
      .subscribe((address) => this.take({ ...address, city: (this.isNamed && this.name()) || address.city }));
  }

  /**
   * Leaves the name alone: moving the pin doesn't rename the place.
   */
  protected pick(place: LatLngLiteral): void {
    this.place.set(place);
    this.report();
  }

  /**
   * The name signal has to be up to date by now, since report reads it.
   */
  protected rename(): void {
    this.isNamed = true;
    this.report();
  }

  /**
   * A name or prefix that is set before the place is known isn't lost: it stays in its signal and
   * goes out with the first place.
   */
  protected report(): void {
    const place = this.place();
    if (place) this.locationSettings.emit({ ...place, location: this.name(), locationPrefix: this.prefix() });
  }

  /**
   * The name comes first because pick reports; the other way round, the new coordinates would go
   * out under the old name.
   */
  private take({ city, latitude: lat, longitude: lng }: Address): void {
    this.name.set(city);
    this.pick({ lat, lng });
  }

  /**
   * Opened for two or more addresses. The dialog's code is loaded only then, and its result is
   * unwrapped, so that search gets a plain address as it does for a single hit.
   */
  private choose(addresses: FoundAddress[]): Observable<FoundAddress> {
    return this.dialogs
      .open<{ address: FoundAddress }>(
        () => import('./map-address-select-dialog.component').then((m) => m.MapAddressSelectDialogComponent),
        { header: 'Ort auswählen', data: { addresses } },
      )
      .pipe(map(({ address }) => address));
  }

  /**
   * Status 429 gets the same message whichever request it answers; for other errors the caller's
   * texts are shown and the error is passed along.
   */
  private tell(error: unknown, summary: string, detail: string): void {
    const isTooMuch = error instanceof HttpErrorResponse && error.status === 429;
    if (isTooMuch) this.toastService.error('Zu viele Anfragen', 'Es wurden zu viele Anfragen gestellt. Versuchen Sie es später erneut');
    else this.toastService.error(summary, detail, 3000, error);
  }
}
