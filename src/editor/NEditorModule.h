#pragma once

#include <memory>

#include "gui/winsys/NWindows.h"
#include "module/NModule.h"

/** A module whose instances have editors. */
class NEditorModule : public NModule {
public:
    using NModule::NModule;
    ~NEditorModule() override;

    /** Before the first window, on the GUI thread. */
    void CreateWindows();

protected:
    /** How all windows look. */
    virtual std::unique_ptr<NStyle> MakeStyle() = 0;

private:
    std::unique_ptr<NWindows> windows_;
};
