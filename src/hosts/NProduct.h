#pragma once

#include <memory>

#include "editor/NEditorWindow.h"
#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

/** The plug-in that a library offers to hosts. Each library of ours defines its own. */
struct NProduct {
    const char* name;
    const char* maker;
    const char* version;
    const char* webAddress;   // of the maker
    const char* mailAddress;  // as a link
    const char* category;     // where VST3 hosts list it, such as "Fx|Dynamics"
    const char* id;           // four characters, by which projects of VST 2.4 hosts find it again
    const char* classId;      // sixteen, for VST3
    NEffectInterface effect;
    /** Null where there is no editor. */
    std::unique_ptr<NEditorWindow> (*makeEditor)(NTarvikAudioEffectPlugin& plugin) = nullptr;
};
extern const NProduct product;

/** Throws when there is no module or no effect. */
std::unique_ptr<NTarvikAudioEffectPlugin> NCreateAudioPlugin();
