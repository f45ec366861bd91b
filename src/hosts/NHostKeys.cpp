#include "hosts/NHostKeys.h"

#include "gui/core/NKey.h"

static int TranslateNumber(int hostKey) {
    constexpr int print = 42, help = 47;
    static constexpr int keys[] = {0,
                                   NKey::Backspace,
                                   NKey::Tab,
                                   0,
                                   NKey::Enter,
                                   0,  // 0 to 5
                                   NKey::Escape,
                                   NKey::Space,
                                   NKey::PageDown,
                                   NKey::End,
                                   NKey::Home,
                                   NKey::Left,  // 6 to 11
                                   NKey::Up,
                                   NKey::Right,
                                   NKey::Down,
                                   NKey::PageUp,
                                   NKey::PageDown,
                                   0,  // 12 to 17
                                   print,
                                   NKey::Enter,
                                   0,
                                   NKey::Insert,
                                   NKey::Delete,
                                   help};  // 18 to 23
    return hostKey >= 0 && hostKey < std::ssize(keys) ? keys[hostKey] : 0;
}

static bool IsBetween(char16_t character, char16_t first, char16_t last) {
    return character >= first && character <= last;
}

/** Hosts send the character without the shift key. */
static char16_t WithShift(char16_t character) {
    if (IsBetween(character, u'a', u'z')) return character - u'a' + u'A';
    if (IsBetween(character, u'0', u'9')) return u")!@#$%^&*("[character - u'0'];
    return character;
}

static int KeyOf(char16_t character) {
    if (IsBetween(character, u'a', u'z')) return character - u'a' + u'A';
    return IsBetween(character, u'A', u'Z') || IsBetween(character, u'0', u'9') ? character : 0;
}

std::vector<NSystemEvent> NTranslateHostKey(char16_t character, int hostKey, bool isDown,
                                            std::uint8_t inputState) {
    std::vector<NSystemEvent> events;
    int key = character ? 0 : TranslateNumber(hostKey);
    if (key == NKey::Space) character = u' ';
    if (character) {
        if (inputState & NInputState::Shift) character = WithShift(character);
        if (isDown)
            events.push_back(
                {.type = NSystemEvent::Character, .inputState = inputState, .character = character});
        key = KeyOf(character);
    }
    const auto type = isDown ? NSystemEvent::KeyDown : NSystemEvent::KeyUp;
    if (key != 0) events.push_back({.type = type, .inputState = inputState, .key = key});
    return events;
}
