#pragma once

#include "audiogui/NEditSource.h"
#include "gui/core/NWindow.h"

/** A window whose changes count at once, until the user cancels them all. */
template <class T> class NEditWindow : public NWindow {
public:
    using Source = NEditSource<T>;

    /** From now on, cancelling brings back what there is now. */
    void KeepChanges() { before_ = source_.Read(); }

protected:
    /** What the source refers to has to live as long. */
    NEditWindow(NControl& owner, NString name, NString title, Source source)
        : NWindow(&owner, std::move(name), std::move(title)),
          source_(std::move(source)),
          before_(source_.Read()) {
        SetCaptionType(NCaptionType::Normal);
        closesOnDeactivation = false;
        savesChildrenState = false;
    }

    /** When the host hides the editor, or that goes, the user has cancelled nothing. */
    void OnHidden() override {
        if (GetModalResult() == NModalValue::Cancel && GetOwner()) {
            source_.Edit([before = before_](T& edited) mutable { std::swap(edited, before); });
            Actualise();
        }
        NWindow::OnHidden();
    }

    const Source source_;

private:
    T before_;
};
