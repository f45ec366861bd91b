#pragma once

#include "gui/core/NWindow.h"
#include "plugin/NAudioPlugin.h"

/** The window of a plug-in's editor, which lies in one of the host. Derived ones fill it. */
class NEditorWindow : public NWindow, public NPluginEditor {
public:
    /** What the user is told over the first editor that is open. */
    static inline NString notice;

    explicit NEditorWindow(NAudioPlugin& plugin);
    ~NEditorWindow() override { plugin_.SetEditor(nullptr); }

    /** Once, when all is in it: takes the size that the user likes best. */
    void TakeDefaultSize();

    /** The host shows it in a window of its own. */
    void Open(std::uintptr_t hostWindow);
    void Close();

protected:
    void Refresh() override;
    void OnWindowResized(NSize before, NSize now) override;

    NAudioPlugin& plugin_;
};
