#pragma once

class NControl;
class NString;

/** Opens a page, be it on the web or on this machine. Where there is no browser, a message tells where it is.
 */
void NOpenInBrowser(NControl& owner, const NString& page);
