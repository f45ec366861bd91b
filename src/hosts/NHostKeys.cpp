#include "hosts/NHostKeys.h"

#include "platform/NKey.h"

static int TranslateNumber(int hostKey) {
    constexpr int print = 42, help = 47;
    static constexpr struct {
        int hostKey, key;
    } keys[] = {{1, NKey::Backspace}, {2, NKey::Tab},       {4, NKey::Enter},  {6, NKey::Escape},
                {7, NKey::Space},     {8, NKey::PageDown},  {9, NKey::End},    {10, NKey::Home},
                {11, NKey::Left},     {12, NKey::Up},       {13, NKey::Right}, {14, NKey::Down},
                {15, NKey::PageUp},   {16, NKey::PageDown}, {18, print},       {19, NKey::Enter},
                {21, NKey::Insert},   {22, NKey::Delete},   {23, help}};
    for (const auto& row : keys)
        if (row.hostKey == hostKey) return row.key;
    return 0;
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
