#pragma once

#include "gui/core/NWindow.h"
#include "gui/style/NBaseStyle.h"

/**
 * Lets the user choose the colours of a style, and keep its definition in files. All windows show each change
 * at once; only the cancel button takes them back.
 */
class NBaseStyleConfiguration : public NWindow {
public:
    NBaseStyleConfiguration(NControl* owner, NBaseStyle& style);

    /** Shows it until it is closed. True when the style has changed. */
    bool Run();

    void LoadDefinition(const NString& path);
    /** A file that is there already stays as it is until the new one is complete. */
    void SaveDefinition(const NString& path) const;

protected:
    /** Without any controls. */
    NBaseStyleConfiguration(NControl* owner, NBaseStyle& style, NString name);

    void AddColors(NControl& form);
    void AddPresetButtons(NControl& control);
    void AddClosingButtons(NLayout& row);

    /** Changes the style and all windows that use it. When that fails, it tells the user and changes nothing.
     */
    template <class Change> void Apply(Change change);

private:
    void ApplyColors();
    void Cancel();

    NBaseStyle& style_;
    NXMLItem before_;
    bool hasChanged_ = false;
};
