export interface Header {
  name: string;
  value: string;
}

/**
 * Sites can forbid to be shown in a frame. The kiosk shows them in one all the same, as a window of their own would.
 *
 * @param embedder origin of our page that embeds the site
 * @param isNested the answer is for a frame that the site itself embeds: there its ban holds, only our page is admitted
 * @returns the headers without the ban, or undefined when there is none to lift
 */
export function liftFramingBan(headers: Header[], embedder: string, isNested: boolean): Header[] | undefined {
  let isChanged = false;
  const kept = headers.flatMap(({ name, value }): Header[] => {
    switch (name.toLowerCase()) {
      case 'x-frame-options': {
        const isSameOrigin = value.trim().toLowerCase() === 'sameorigin';
        if (isNested && !isSameOrigin) return [{ name, value }];
        isChanged = true;
        return isNested ? [{ name: 'Content-Security-Policy', value: `frame-ancestors 'self' ${embedder}` }] : [];
      }
      case 'content-security-policy': {
        const lifted = value
          .split(',')
          .map((policy) => liftFromPolicy(policy, embedder, isNested))
          .filter((policy) => policy.trim())
          .join(',');
        if (lifted === value) return [{ name, value }];
        isChanged = true;
        return lifted ? [{ name, value: lifted }] : [];
      }
      default:
        return [{ name, value }];
    }
  });
  return isChanged ? kept : undefined;
}

function liftFromPolicy(policy: string, embedder: string, isNested: boolean): string {
  return policy
    .split(';')
    .flatMap((directive) => {
      const [name, ...sources] = directive.trim().split(/\s+/);
      if (name?.toLowerCase() !== 'frame-ancestors') return [directive];
      if (!isNested) return [];
      return sources.join().toLowerCase() === "'none'" ? [directive] : [`${directive} ${embedder}`];
    })
    .join(';');
}
