#pragma once

#include <memory>

#include "gui/core/NWindows.h"
#include "module/NModule.h"

/** A module whose instances have editors. */
class NEditorModule : public NModule {
public:
    using NModule::NModule;
    ~NEditorModule() override;

    /** Offers other modules the services of windows, too. */
    void Initialize() override;
    /** Shares the windows with the other library, too. */
    void DLLLoaded(NLibraryHandle& library) override;

    /** Before the first window, on the GUI thread. */
    void CreateWindows();

    /** Where the style's configuration is kept, for all instances. */
    static NString GetStyleFile();

protected:
    /** How all windows look: as the user has set it up, or as the plug-in comes where that can't be used. */
    virtual std::unique_ptr<NStyle> MakeStyle();

    // For styles that other modules bring along.
    virtual std::int64_t CreateStyle(const NString&) { return 0; }
    virtual void RegisterStyle(bool) {}

private:
    void MakeWindows();

    std::unique_ptr<NWindows> windows_;
};
