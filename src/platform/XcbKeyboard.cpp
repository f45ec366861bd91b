#include "platform/XcbKeyboard.h"

#include <algorithm>
#include <cstdlib>
#include <xkbcommon/xkbcommon-x11.h>

#define explicit isExplicit  // is a name in there
#include <xcb/xkb.h>
#undef explicit

#include "platform/NKey.h"
#include "streams/NEncoding.h"

struct KeyName {
    xkb_keysym_t symbol;
    int key;
};
static constexpr KeyName keyNames[] = {
    {XKB_KEY_BackSpace, NKey::Backspace},
    {XKB_KEY_Tab, NKey::Tab},
    {XKB_KEY_ISO_Left_Tab, NKey::Tab},
    {XKB_KEY_Return, NKey::Enter},
    {XKB_KEY_KP_Enter, NKey::Enter},
    {XKB_KEY_Escape, NKey::Escape},
    {XKB_KEY_space, NKey::Space},
    {XKB_KEY_KP_Space, NKey::Space},
    {XKB_KEY_Prior, NKey::PageUp},
    {XKB_KEY_KP_Prior, NKey::PageUp},
    {XKB_KEY_Next, NKey::PageDown},
    {XKB_KEY_KP_Next, NKey::PageDown},
    {XKB_KEY_End, NKey::End},
    {XKB_KEY_KP_End, NKey::End},
    {XKB_KEY_Home, NKey::Home},
    {XKB_KEY_KP_Home, NKey::Home},
    {XKB_KEY_Left, NKey::Left},
    {XKB_KEY_KP_Left, NKey::Left},
    {XKB_KEY_Up, NKey::Up},
    {XKB_KEY_KP_Up, NKey::Up},
    {XKB_KEY_Right, NKey::Right},
    {XKB_KEY_KP_Right, NKey::Right},
    {XKB_KEY_Down, NKey::Down},
    {XKB_KEY_KP_Down, NKey::Down},
    {XKB_KEY_Insert, NKey::Insert},
    {XKB_KEY_KP_Insert, NKey::Insert},
    {XKB_KEY_Delete, NKey::Delete},
    {XKB_KEY_KP_Delete, NKey::Delete},
    {XKB_KEY_F1, NKey::F1},
    {XKB_KEY_Shift_L, NKey::Shift},
    {XKB_KEY_Shift_R, NKey::Shift},
    {XKB_KEY_Control_L, NKey::Control},
    {XKB_KEY_Control_R, NKey::Control},
    {XKB_KEY_Alt_L, NKey::Alt},
    {XKB_KEY_Alt_R, NKey::Alt},
};
static constexpr std::uint32_t notForTyping =
    XCB_MOD_MASK_CONTROL | XCB_MOD_MASK_1 | XCB_MOD_MASK_4;  // Ctrl, Alt and the system's key

/** What dead keys make of letters. Many locales have no table of their own. */
static xkb_compose_table* ReadComposeTable(xkb_context* context) {
    const char* locale = nullptr;
    for (const char* const name : {"LC_ALL", "LC_CTYPE", "LANG"})
        if (!locale || !*locale) locale = std::getenv(name);
    for (const char* const name : {locale ? locale : "C", "en_US.UTF-8"})
        if (auto* const table =
                xkb_compose_table_new_from_locale(context, name, XKB_COMPOSE_COMPILE_NO_FLAGS))
            return table;
    return nullptr;
}

XcbKeyboard::XcbKeyboard(XcbConnection& connection)
    : connection_(connection), context_(xkb_context_new(XKB_CONTEXT_NO_FLAGS)) {
    if (!xkb_x11_setup_xkb_extension(connection, XKB_X11_MIN_MAJOR_XKB_VERSION, XKB_X11_MIN_MINOR_XKB_VERSION,
                                     XKB_X11_SETUP_XKB_EXTENSION_NO_FLAGS, nullptr, nullptr, &eventKind_,
                                     nullptr))
        return;
    // Without this, a held key is released again and again.
    constexpr std::uint32_t flag = XCB_XKB_PER_CLIENT_FLAG_DETECTABLE_AUTO_REPEAT;
    xcb_xkb_per_client_flags(connection, XCB_XKB_ID_USE_CORE_KBD, flag, flag, 0, 0, 0);
    constexpr std::uint16_t changes = XCB_XKB_EVENT_TYPE_NEW_KEYBOARD_NOTIFY | XCB_XKB_EVENT_TYPE_MAP_NOTIFY;
    constexpr std::uint16_t allParts = 0xFF;
    xcb_xkb_select_events(connection, XCB_XKB_ID_USE_CORE_KBD, changes, 0, changes, allParts, allParts,
                          nullptr);

    xkb_compose_table* const table = ReadComposeTable(context_.get());
    if (table) compose_.reset(xkb_compose_state_new(table, XKB_COMPOSE_STATE_NO_FLAGS));
    xkb_compose_table_unref(table);
}

/** The layout is read again for the next key. */
bool XcbKeyboard::HandleEvent(const xcb_generic_event_t& event) {
    if (KindOf(event) != eventKind_) return false;
    state_.reset();
    return true;
}

void XcbKeyboard::ReadLayout() {
    const std::int32_t device = xkb_x11_get_core_keyboard_device_id(connection_);
    keymap_.reset(
        xkb_x11_keymap_new_from_device(context_.get(), connection_, device, XKB_KEYMAP_COMPILE_NO_FLAGS));
    state_.reset(keymap_ ? xkb_state_new(keymap_.get()) : nullptr);
}

bool XcbKeyboard::PrepareFor(const xcb_key_press_event_t& event) {
    if (!state_) ReadLayout();
    if (!state_) return false;
    const xkb_layout_index_t layout = event.state >> 13 & 3;
    xkb_state_update_mask(state_.get(), event.state & 0xFF, 0, 0, 0, 0, layout);
    return true;
}

int XcbKeyboard::FindKey(const xcb_key_press_event_t& event) {
    if (!PrepareFor(event)) return NKey::Other;
    const xkb_keysym_t symbol = xkb_state_key_get_one_sym(state_.get(), event.detail);
    const auto name = std::ranges::find(keyNames, symbol, &KeyName::symbol);
    return name == std::end(keyNames) ? FindCharacterKey(event.detail) : name->key;
}

/** Whatever is held, and in every layout: so shortcuts are the same for people who write in Greek. */
int XcbKeyboard::FindCharacterKey(xkb_keycode_t key) const {
    const xkb_layout_index_t layouts = xkb_keymap_num_layouts_for_key(keymap_.get(), key);
    const xkb_layout_index_t first = xkb_state_key_get_layout(state_.get(), key);
    for (xkb_layout_index_t i = 0; i < layouts; ++i)
        for (const xkb_level_index_t level : {0, 1}) {
            const xkb_keysym_t* symbols = nullptr;
            const int count =
                xkb_keymap_key_get_syms_by_level(keymap_.get(), key, (first + i) % layouts, level, &symbols);
            const xkb_keysym_t symbol = count == 1 ? xkb_keysym_to_upper(*symbols) : XKB_KEY_NoSymbol;
            const bool isLetter = symbol >= 'A' && symbol <= 'Z';
            const bool isDigit = symbol >= '0' && symbol <= '9';
            if (isLetter || isDigit) return static_cast<int>(symbol);
        }
    return NKey::Other;
}

std::u16string XcbKeyboard::FindText(const xcb_key_press_event_t& event) {
    if (event.state & notForTyping || !PrepareFor(event)) return {};
    char text[64] = {};
    const xkb_keysym_t symbol = xkb_state_key_get_one_sym(state_.get(), event.detail);
    const bool isModifier =
        compose_ && xkb_compose_state_feed(compose_.get(), symbol) == XKB_COMPOSE_FEED_IGNORED;
    if (isModifier) return {};  // what was composed last is still there
    switch (compose_ ? xkb_compose_state_get_status(compose_.get()) : XKB_COMPOSE_NOTHING) {
        case XKB_COMPOSE_NOTHING:
            xkb_state_key_get_utf8(state_.get(), event.detail, text, sizeof text);
            break;
        case XKB_COMPOSE_COMPOSED:
            xkb_compose_state_get_utf8(compose_.get(), text, sizeof text);
            break;
        default:
            break;  // a dead key waits for the next one
    }
    const NString typed = NFromUTF8(text);
    return {typed.begin(), typed.end()};
}
