#pragma once

#include <functional>

#include "gui/controls/NEdit.h"
#include "gui/core/NWindow.h"

/**
 * Asks for a text.
 *
 *     const auto name = NEditTextDialog::Run(&list, preset.name, {.info = NTranslate("Enter new name")});
 *     if (name) preset.name = *name;
 */
class NEditTextDialog : public NWindow {
public:
    struct Options {
        NContentDataRef info = "";  // above the text
        NString title = {};         // without one there is no caption
        const NCharFilter* filter = &NCharFilter::AllFilter;
        bool hasCancelButton = true;
        bool isPassword = false;
        bool isMultiline = false;
        std::function<bool(const NString&)> accepts = {};  // without it, any text will do
    };
    NEditTextDialog(NControl* owner, NString text, const Options& options);

    /** Waits for the user. There is a text only when it was confirmed. */
    static std::optional<NString> Run(NControl* owner, NString text, const Options& options);

    NString GetText() const { return editor_.GetText(); }

    /** After Show: the user has confirmed the text. */
    NEvent<NOnItemParams<NString>> TextEntered;

protected:
    bool ProcessEvent(const NSystemEvent& event) override;
    void OnHidden() override;

private:
    // Spare height goes to the one that they are named for.
    void ArrangeAroundInfo(NControl& info);
    void ArrangeAroundEditor(NControl& info);
    void Confirm();

    const std::function<bool(const NString&)> accepts_;
    NEdit& editor_;
    const std::int64_t openedMs_;
};
