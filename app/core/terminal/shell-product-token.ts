/** Product name in the kiosk window's user agent, by which the application knows that it runs in the shell. */
export const SHELL_PRODUCT_TOKEN = 'DadezShell';
