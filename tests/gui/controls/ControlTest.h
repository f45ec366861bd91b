#pragma once

#include "tests/gui/GuiTest.h"

/** A window of controls, and the hands of a user. */
class ControlTest : public GuiTest {
protected:
    ControlTest() { window.savesStateFile = false; }  // it outlives what the controls of a test refer to

    struct Counter : NEventTarget {
        int count = 0;
        void Add() { ++count; }
    };

    void Show() {
        window.Show();
        Pump();
    }
    void MoveMouse(const NControl& control, NPoint position) {
        const NPoint place = window.GetPosition() + control.GetWindowOrigin() + position;
        screen.MoveMouse(place);
        Pump();
    }
    void Press(const NControl& control, NPoint position, int button = NMouseButton::Left) {
        screen.Advance(1000);  // no double-click
        MoveMouse(control, position);
        screen.Press(button);
        Pump();
    }
    void Release(int button = NMouseButton::Left) {
        screen.Release(button);
        Pump();
    }
    void Click(const NControl& control, NPoint position = {3, 3}, int button = NMouseButton::Left) {
        Press(control, position, button);
        Release(button);
    }
    void TurnWheel(int notches) {
        screen.TurnWheel(notches);
        Pump();
    }
    void HoldKey(int key) {
        screen.PressKey(key);
        Pump();
    }
    void ReleaseKey(int key) {
        screen.ReleaseKey(key);
        Pump();
    }
    void TypeKey(int key) {
        HoldKey(key);
        ReleaseKey(key);
    }
    void Wait(int milliseconds) {
        for (int passed = 0; passed < milliseconds; ++passed) {
            screen.Advance(1);
            Pump();
        }
    }
    /** Anywhere inside. */
    template <class Control = NControl> static Control& Find(const NControl& parent, const NString& name) {
        return dynamic_cast<Control&>(*FindNamed(parent, name));
    }
    static bool Has(const NControl& parent, const NString& name) {
        return FindNamed(parent, name) != nullptr;
    }

    NWindow window{nullptr, "window", ""};

private:
    static NControl* FindNamed(const NControl& parent, const NString& name) {
        for (NControl* const child : parent.GetChildren()) {
            if (child->GetName() == name) return child;
            if (NControl* const found = FindNamed(*child, name)) return found;
        }
        return nullptr;
    }
};
