#pragma once

#include "core/NThread.h"
#include "gui/dialogs/NMessageDialogWindow.h"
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
    NWindow& GetDialog() const {
        NWindow* const dialog = window.FindTopShownOwnedWindow();
        if (!dialog) throw NException("No dialog is open.");
        return *dialog;
    }

    void Type(const NString& text) {
        screen.Type(text);
        Pump();
    }
    void ClickOn(const char* name) { Click(Find(GetDialog(), NString::Copy(name))); }
    void UseAnotherWindow() {
        NWindow other(nullptr, "other", "");
        other.savesStateFile = false;
        other.ShowBeside();
        Pump();
    }
    /** What a message says that comes when a server has answered. */
    NString AwaitMessage() {
        while (!dynamic_cast<NMessageDialogWindow*>(window.FindTopShownOwnedWindow())) {
            NSleep(1);
            Pump();
        }
        return Find<NControlContent>(GetDialog(), "Info").GetText();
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

    Starter starter_;
};
