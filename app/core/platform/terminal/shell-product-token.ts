/**
 * Product name of the kiosk shell, by which the application knows that it runs there: the window's user agent
 * holds a blank, this name, "/" and the shell's version.
 */
export const SHELL_PRODUCT_TOKEN = 'dadez-shell';
