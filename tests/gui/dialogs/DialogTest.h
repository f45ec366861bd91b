#pragma once

#include "tests/gui/controls/ControlTest.h"

/** Runs what waits for dialogs, as a click in an editor does, while the test is the user. */
class DialogTest : public ControlTest {
protected:
    DialogTest() { Show(); }

    void Start(std::function<void()> task) {
        starter_.task = std::move(task);
        starter_.OnStart.Connect<&Starter::Run>(&starter_);
        starter_.OnStart.Post({});
        Pump();
    }
    bool IsRunning() const { return starter_.isRunning; }
    /** The one that waits for the user. */
    NWindow& GetDialog() const { return *window.FindTopShownOwnedWindow(); }

    void Type(const NString& text) {
        screen.Type(text);
        Pump();
    }
    template <class Control = NControl> static Control& Find(const NControl& parent, const NString& name) {
        return dynamic_cast<Control&>(*FindNamed(parent, name));
    }

private:
    struct Starter : NEventTarget {
        void Run() {
            OnStart.DisconnectTarget(*this);
            isRunning = true;
            task();
            isRunning = false;
        }
        NEvent<NOnNotifyParams> OnStart;
        std::function<void()> task;
        bool isRunning = false;
    };

    static NControl* FindNamed(const NControl& parent, const NString& name) {
        for (NControl* const child : parent.GetChildren()) {
            if (child->GetName() == name) return child;
            if (NControl* const found = FindNamed(*child, name)) return found;
        }
        return nullptr;
    }

    Starter starter_;
};
