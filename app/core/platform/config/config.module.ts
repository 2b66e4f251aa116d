import { NgModule, inject, provideAppInitializer } from '@angular/core';
import { AppConfigService } from './app-config.service';

/** Loads the configuration before the application that imports it starts. */
@NgModule({ providers: [provideAppInitializer(() => inject(AppConfigService).loadAppConfig())] })
export class ConfigModule {}
