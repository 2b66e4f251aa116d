/*
 * Gives each type of image set a loader that can be injected, by handing the type's name to the
 * constructor of `ImageSetLoader`. The classes differ in nothing but that name; they are needed as
 * separate injection tokens, such as the one `shownImageSet` takes. Each is provided in root, so
 * everybody who injects the same class gets the same loader.
 */
import { Injectable } from '@angular/core';
import { ImageSetLoader } from './image-set-loader';

@Injectable({ providedIn: 'root' })
export class AnalogClockImageSetService extends ImageSetLoader {
  /**
   * Takes no parameters, because Angular couldn't inject a plain string here.
   */
  constructor() {
    super('clock-analog');
  }
}

@Injectable({ providedIn: 'root' })
export class DigitalClockImageSetService extends ImageSetLoader {
  constructor() {
    super('clock-digital');
  }
}

@Injectable({ providedIn: 'root' })
export class CalendarImageSetService extends ImageSetLoader {
  constructor() {
    super('date-calendar');
  }
}

@Injectable({ providedIn: 'root' })
export class DayImageSetService extends ImageSetLoader {
  constructor() {
    super('date-day');
  }
}

@Injectable({ providedIn: 'root' })
export class MonthImageSetService extends ImageSetLoader {
  constructor() {
    super('date-month');
  }
}

@Injectable({ providedIn: 'root' })
export class DaytimeImageSetService extends ImageSetLoader {
  constructor() {
    super('daytime');
  }
}

@Injectable({ providedIn: 'root' })
export class SeasonImageSetService extends ImageSetLoader {
  constructor() {
    super('season');
  }
}

@Injectable({ providedIn: 'root' })
export class WeatherImageSetService extends ImageSetLoader {
  constructor() {
    super('weather');
  }
}
