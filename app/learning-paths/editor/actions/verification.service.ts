import { Injectable } from '@angular/core';

/** White space, and what would separate or enclose addresses. */
const forbidden = /[\s@,;:<>()[\]\\"]/;

/** Tells whether addresses can be right. */
@Injectable({ providedIn: 'root' })
export class VerificationService {
  isValidEmailFormat(text: string): boolean {
    const parts = text.trim().split('@');
    return parts.length === 2 && this.isValidLocalPart(parts[0]) && this.isValidDomain(parts[1]);
  }

  /** What stands before the at sign. */
  isValidLocalPart(text: string): boolean {
    return text.length >= 1 && text.length <= 64 && !forbidden.test(text) && !/^\.|\.$|\.\./.test(text);
  }

  isValidDomain(text: string): boolean {
    const labels = text.split('.');
    const last = labels.at(-1) ?? '';
    return text.length <= 255 && labels.length > 1 && labels.every((label) => this.isValidDomainLabel(label)) && /^[^\d-]{2,}$/.test(last);
  }

  isValidDomainLabel(text: string): boolean {
    return text !== '' && !forbidden.test(text) && !/^-|-$/.test(text);
  }
}
