#pragma once

#include <cstdint>

#include "core/NEvent.h"

struct NOnKeyboardShortcutParams {
    NEventProcessor* sender = nullptr;
    NObject* source = nullptr;
    std::uint32_t key = 0;
    std::uint8_t modifiers = 0;  // the three lowest bits are mouse buttons
    int x = 0;
    int y = 0;
    bool isPreview = false;
    int value = 0;          // of the shortcut
    std::int64_t data = 0;  // of the shortcut
};

/** The key that a handler waits for, and what the handler is told when it comes. */
struct NKeyboardShortcut {
    bool Matches(const NOnKeyboardShortcutParams& params) const {
        return Matches(params.key, WithoutMouse(params.modifiers), params.isPreview);
    }
    bool Matches(std::uint32_t pressedKey, std::uint8_t pressedModifiers, bool asPreview) const {
        const int compared = allowsMoreModifiers ? pressedModifiers & modifiers : pressedModifiers;
        return key == pressedKey && modifiers == compared && isPreview == asPreview;
    }

    NOnKeyboardShortcutParams Complete(NOnKeyboardShortcutParams params) const {
        params.modifiers = WithoutMouse(params.modifiers);
        params.value = value;
        params.data = data;
        return params;
    }

    static std::uint8_t WithoutMouse(std::uint8_t modifiers) { return modifiers & 0xF8; }

    std::uint32_t key = 0;
    std::uint8_t modifiers = 0;
    bool allowsMoreModifiers = false;
    bool isPreview = false;  // asked before the focused control sees the key
    int value = 0;
    std::int64_t data = 0;
};

/** Reaches only the handlers whose shortcut was pressed. */
class NOnKeyboardShortcut : public NEvent<NOnKeyboardShortcutParams, NKeyboardShortcut> {
public:
    bool HasShortcut(std::uint32_t key, std::uint8_t modifiers, bool isPreview = false) const {
        const NScopedGlobalLock guard;
        return HasHandler(
            [&](const NKeyboardShortcut& shortcut) { return shortcut.Matches(key, modifiers, isPreview); });
    }
};
