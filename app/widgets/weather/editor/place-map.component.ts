/*
 * Draws a Leaflet map into its own host element and keeps one pin on it. A place that comes in
 * moves pin and view; a click moves only the pin and goes out as an event. When the parent then
 * hands the clicked place back, the pin is already there and the view stays put. The map lives as
 * long as the component and is removed with it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  NgZone,
  ViewEncapsulation,
  effect,
  inject,
  input,
  output,
} from '@angular/core';
import { type LatLngLiteral, control, icon, map, marker, tileLayer } from 'leaflet';
import { AppConfigService } from '../../../core/platform/config/app-config.service';

/**
 * The tile pattern is appended directly, so a configured address has to end with a slash, as this
 * one does.
 */
const PUBLIC_MAP = 'https://tile.openstreetmap.org/';
/** Streets can be told apart. */
const ZOOM = 13;
const ATTRIBUTION = [
  'Powered by <a href="https://www.geoapify.com/" target="_blank" rel="noopener">Geoapify</a>',
  '<a href="https://www.openstreetmap.org/copyright" target="_blank" rel="noopener">OpenStreetMap</a>',
].join(' | ');

/**
 * The anchor lies 12 of 25 pixels across and 41 of 41 down: the tip of the pin marks the place,
 * not its middle.
 */
const pinPicture = icon({
  iconUrl: './assets/lib/leaflet/marker-icon.png',
  iconRetinaUrl: './assets/lib/leaflet/marker-icon-2x.png',
  shadowUrl: './assets/lib/leaflet/marker-shadow.png',
  iconSize: [25, 41],
  iconAnchor: [12, 41],
  popupAnchor: [1, -34],
  tooltipAnchor: [16, -28],
  shadowSize: [41, 41],
});

/** A map with a pin, which goes where somebody touches. */
@Component({
  selector: 'widget-place-map',
  template: '',
  styleUrl: './place-map.component.css',
  encapsulation: ViewEncapsulation.None, // the map makes its elements itself
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlaceMapComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly tilesUrl = inject(AppConfigService).getAppConfig().mapTilesUrl ?? PUBLIC_MAP;
  private readonly zone = inject(NgZone);

  /** The map moves there, unless the pin is there already. */
  readonly place = input.required<LatLngLiteral>();
  readonly picked = output<LatLngLiteral>();

  /**
   * Created outside the zone, so that Leaflet's many mouse and move listeners don't set off change
   * detection. It has a zoom but no centre until show sets the first view.
   */
  private readonly map = this.zone.runOutsideAngular(() =>
    map(this.element, { zoom: ZOOM, zoomControl: false }).addLayer(
      tileLayer(`${this.tilesUrl}{z}/{x}/{y}.png`, { maxZoom: 19, attribution: ATTRIBUTION }),
    ),
  );
  /**
   * Not on the map until show adds it, so these first coordinates are never seen.
   */
  private readonly pin = marker([0, 0], { icon: pinPicture, keyboard: false, alt: '' });

  constructor() {
    this.map.attributionControl.setPrefix(false);
    control.zoom({ zoomInTitle: 'Vergrößern', zoomOutTitle: 'Verkleinern' }).addTo(this.map);
    // The pin is moved before the event goes out; otherwise show would find a difference and
    // recentre the map under the finger.
    this.map.on('click', ({ latlng: { lat, lng } }) => {
      this.pin.setLatLng({ lat, lng });
      this.picked.emit({ lat, lng });
    });
    effect(() => this.show(this.place()));
    // In a dialog the map gets its size only when that has opened.
    const size = new ResizeObserver(() => this.map.invalidateSize());
    size.observe(this.element);
    // The observer stops first, so that it can't ask a removed map to measure itself.
    inject(DestroyRef).onDestroy(() => {
      size.disconnect();
      this.map.remove();
    });
  }

  private show(place: LatLngLiteral): void {
    // The layer check matters for the first call: a place at 0, 0 equals the pin's first
    // coordinates, but the map still needs its view.
    if (this.map.hasLayer(this.pin) && this.pin.getLatLng().equals(place)) return;
    this.zone.runOutsideAngular(() => {
      this.pin.setLatLng(place).addTo(this.map);
      this.map.setView(place);
    });
  }
}
