#pragma once

class NControl;
class NPresetManager;
class NString;

/** Exchanges presets with other users, and tells this one how far it is and what has come of it. */
void NExchangePresets(NControl& owner, const NPresetManager& manager, const NString& page);
