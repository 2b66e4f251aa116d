// Hands the answer of the identity server to the page that has opened this window, which then closes it.
if (window.opener) window.opener.postMessage('#' + location.search, location.origin);
else close();
