/** What support needs to know about a failed request, as one line of JSON. */
export function errorDetails(error: unknown, time = new Date()): string {
  const { message, status, statusText, url, error: body } = recordOf(error);
  const { OriginalExceptionName, Message } = recordOf(body);
  return JSON.stringify({
    message,
    status,
    statusText,
    url: url || 'not available',
    backendExceptionName: OriginalExceptionName || 'unknown',
    backendMessage: Message || 'unknown',
    time: time.toISOString(),
  });
}

function recordOf(value: unknown): Partial<Record<string, unknown>> {
  return value !== null && typeof value === 'object' ? (value as Record<string, unknown>) : {};
}
