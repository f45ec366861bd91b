#pragma once

#include <optional>
#include <set>

#include "hosts/NProduct.h"

/** The editor as a host asks for it, on whatever thread. */
class NHostedEditor {
public:
    explicit NHostedEditor(NTarvikAudioEffectPlugin& plugin) : plugin_(plugin) {}
    ~NHostedEditor();

    static bool Exists() { return product.makeEditor != nullptr; }

    /** Makes it when there is none yet. Nothing where the product has none. */
    std::optional<NSize> GetSize();
    NSize GetMinimalSize() const;
    /** The host's window has another size. */
    void Resize(NSize size);

    /** False when there is no editor. */
    bool Open(std::uintptr_t hostWindow);
    // For hosts that leave the size of their window to the editor.
    void FollowHostWindow();
    void ResizeHostWindow(NSize size);

    /**
     * Also ends its dialogs. False while the host does it inside a call from the editor, which goes on
     * afterwards: then the plug-in has to live for ever.
     */
    [[nodiscard]] bool Close();

    /** True when the editor has used the key. Hosts have their own numbers for keys without characters. */
    bool ProcessKey(char16_t character, int hostKey, bool isDown);

private:
    NEditorWindow* GetOrMakeWindow();

    NTarvikAudioEffectPlugin& plugin_;
    std::unique_ptr<NEditorWindow> window_;
    std::set<std::pair<char16_t, int>> usedKeys_;  // whose releases are the editor's, too
};
