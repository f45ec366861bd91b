#pragma once

class NControl;
class NString;

/** Opens a page of the web or of this machine. Without a browser, a message tells where the page is. */
void NOpenInBrowser(NControl& owner, const NString& page);
