#include "platform/NShowMessageBox.h"

#include <cstdio>

#include "core/NStringList.h"
#include "core/NThread.h"
#include "platform/XcbConnection.h"
#include "streams/NEncoding.h"

static constexpr int longestLine = 80;
static constexpr int border = 20;

static std::vector<NString> WrapLines(const NString& text) {
    std::vector<NString> lines;
    for (const NString& paragraph : text.Split(NString("\n"))) {
        lines.emplace_back();
        for (const NString& word : paragraph.Split(u' ')) {
            const bool fits = lines.back().Length() + word.Length() < longestLine;
            if (!fits && !lines.back().IsEmpty()) lines.emplace_back();
            if (!lines.back().IsEmpty()) lines.back() += u' ';
            lines.back() += word;
        }
    }
    return lines;
}

class MessageBox {
public:
    explicit MessageBox(const NString& text) : lines_(WrapLines(text)) {}

    /** False without a display. */
    bool Open();
    /** False when the user has closed it. */
    bool HandleEvents();

private:
    void Paint();

    XcbConnection connection_;
    const std::vector<NString> lines_;
    xcb_window_t window_ = XCB_NONE;
    xcb_gcontext_t context_ = XCB_NONE;
    int ascent_ = 0;
    int lineHeight_ = 0;
};

/** The host calls nothing of ours while no editor is open. */
class MessageBoxThread final : public NThread {
public:
    explicit MessageBoxThread(std::unique_ptr<MessageBox> box) : box_(std::move(box)) {}
    ~MessageBoxThread() override { Stop(); }

private:
    int Thread() override {
        while (!StopRequested() && box_->HandleEvents()) Sleep(50);
        box_.reset();
        return 0;
    }

    std::unique_ptr<MessageBox> box_;
};

bool MessageBox::Open() {
    if (connection_.IsLost()) return false;
    const xcb_font_t font = xcb_generate_id(connection_);
    xcb_open_font(connection_, font, 5, "fixed");
    const XcbAnswer<xcb_query_font_reply_t> metrics(
        xcb_query_font_reply(connection_, xcb_query_font(connection_, font), nullptr));
    if (!metrics) return false;
    ascent_ = metrics->font_ascent;
    lineHeight_ = metrics->font_ascent + metrics->font_descent + 4;

    int columns = 0;
    for (const NString& line : lines_) columns = std::max(columns, line.Length());
    const xcb_screen_t& screen = connection_.Screen();
    const int width = columns * metrics->max_bounds.character_width + 2 * border;
    const int height = static_cast<int>(lines_.size()) * lineHeight_ + 2 * border;
    window_ = xcb_generate_id(connection_);
    const std::uint32_t look[] = {
        screen.white_pixel, XCB_EVENT_MASK_EXPOSURE | XCB_EVENT_MASK_KEY_PRESS | XCB_EVENT_MASK_BUTTON_PRESS};
    xcb_create_window(connection_, XCB_COPY_FROM_PARENT, window_, connection_.Root(),
                      static_cast<std::int16_t>((screen.width_in_pixels - width) / 2),
                      static_cast<std::int16_t>((screen.height_in_pixels - height) / 2),
                      static_cast<std::uint16_t>(width), static_cast<std::uint16_t>(height), 0,
                      XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT,
                      XCB_CW_BACK_PIXEL | XCB_CW_EVENT_MASK, look);
    connection_.SetProperty(window_, connection_.Atom("WM_PROTOCOLS"), XCB_ATOM_ATOM,
                            {connection_.Atom("WM_DELETE_WINDOW")});
    connection_.SetProperty(window_, connection_.Atom("_NET_WM_WINDOW_TYPE"), XCB_ATOM_ATOM,
                            {connection_.Atom("_NET_WM_WINDOW_TYPE_DIALOG")});

    context_ = xcb_generate_id(connection_);
    const std::uint32_t ink[] = {screen.black_pixel, screen.white_pixel, font};
    xcb_create_gc(connection_, context_, window_, XCB_GC_FOREGROUND | XCB_GC_BACKGROUND | XCB_GC_FONT, ink);
    xcb_map_window(connection_, window_);
    xcb_flush(connection_);
    return true;
}

bool MessageBox::HandleEvents() {
    while (const XcbEvent event = connection_.TakeEvent()) {
        const int kind = KindOf(*event);
        if (kind == XCB_KEY_PRESS || kind == XCB_BUTTON_PRESS || kind == XCB_CLIENT_MESSAGE) return false;
        if (kind == XCB_EXPOSE) Paint();
    }
    return !connection_.IsLost();
}

void MessageBox::Paint() {
    int y = border + ascent_;
    for (const NString& line : lines_) {
        std::vector<xcb_char2b_t> characters;
        for (const char16_t unit : line.Mid(0, UINT8_MAX))
            characters.push_back({static_cast<std::uint8_t>(unit >> 8), static_cast<std::uint8_t>(unit)});
        xcb_image_text_16(connection_, static_cast<std::uint8_t>(characters.size()), window_, context_,
                          border, static_cast<std::int16_t>(y), characters.data());
        y += lineHeight_;
    }
    xcb_flush(connection_);
}

void NShowMessageBox(const NString& text) {
    auto box = std::make_unique<MessageBox>(text);
    if (box->Open()) return NStartLooseThread(std::make_unique<MessageBoxThread>(std::move(box)));
    std::fputs((NToUTF8(text) + "\n").c_str(), stderr);
}
