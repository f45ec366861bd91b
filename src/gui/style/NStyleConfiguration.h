#pragma once

#include "gui/core/NWindow.h"
#include "gui/style/NBaseStyle.h"

struct NControlPresets;

/**
 * The window in which the user sets up a style. All windows show each change at once; the cancel button takes
 * them all back. Derived ones fill it.
 */
class NStyleConfiguration : public NWindow {
public:
    /** Shows it until it is closed. True when the style has changed, also back to what it was. */
    bool Run();

protected:
    /** All that can change of a style. */
    class Backup {
    public:
        explicit Backup(const NBaseStyle& style);
        void Restore(NBaseStyle& style);

    private:
        NXMLItem configuration_;
        NMemoryStream resources_;
    };

    NStyleConfiguration(NControl* owner, NBaseStyle& style);

    bool OnCloseRequest() override;

    /** Adds a form with the main colours, and buttons for their presets to a caption. */
    void AddColors(NControl& form, NControl& presetCaption);

    /** Changes the style, or tells the user why that fails and leaves it as it was. */
    void Apply(const std::function<void()>& change);

private:
    void ApplyColors();
    void Cancel();
    NControlPresets MakePresets();

    NBaseStyle& style_;
    Backup before_;
    bool hasChanged_ = false;
};
