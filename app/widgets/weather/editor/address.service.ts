import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { CoreHttpService } from '../../../core/platform/http/core-http.service';

export interface Address {
  /** Name of the place. */
  city: string;
  latitude: number;
  longitude: number;
}

export interface FoundAddress extends Address {
  /** In full, on one line. */
  formatted: string;
}

/** Knows where places are. */
@Injectable({ providedIn: 'root' })
export class AddressService {
  private readonly coreHttpService = inject(CoreHttpService);

  getAddressInfo(text: string): Observable<FoundAddress[]> {
    return this.coreHttpService.get(`address/geocoding?text=${encodeURIComponent(text)}`);
  }

  /** Where the user seems to be. */
  getCurrentLocation(): Observable<Address> {
    return this.coreHttpService.get('address/location');
  }
}
