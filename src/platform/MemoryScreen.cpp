#include "platform/MemoryScreen.h"

#include <algorithm>
#include <ranges>

#include "platform/Desktop.h"

static constexpr std::int64_t longestSleepMs = 60'000;  // of a dialog that nobody closes

MemoryScreen& MemoryScreen::Use() {
    auto screen = std::make_unique<MemoryScreen>();
    MemoryScreen& used = *screen;
    Desktop::Get().SetScreen(std::move(screen));
    return used;
}

void MemoryScreen::MoveMouse(NPoint point) {
    pointer_.point = point;
    Desktop::Get().MouseMoved(ReportMouse());
}

void MemoryScreen::Click(NPoint point, int button) {
    MoveMouse(point);
    Press(button);
    Release(button);
}

void MemoryScreen::ChangeButton(int button, bool isDown) {
    Desktop::Get().ButtonChanged(ReportMouse(), button, isDown);
    pointer_.held ^= NInputState::Of(button);
}

void MemoryScreen::TurnWheel(int notches) { Desktop::Get().WheelTurned(ReportMouse(), notches); }

MouseReport MemoryScreen::ReportMouse() {
    sleptMs_ = 0;
    const DesktopWindow* const window = FindAt(pointer_.point);
    return {window ? window->handle : NWindowId::None, window ? GetOrigin(*window) : NPoint(), pointer_,
            now_};
}

const DesktopWindow* MemoryScreen::FindAt(NPoint point) {
    for (const NWindowId handle : order_ | std::views::reverse) {
        const DesktopWindow* const window = Desktop::Get().Find(handle);
        if (window->IsOnScreen() && window->place.Contains(point)) return window;
    }
    return nullptr;
}

static std::uint8_t FlagOf(int key) {
    switch (key) {
        case NKey::Control:
            return NInputState::Control;
        case NKey::Alt:
            return NInputState::Alt;
        case NKey::Shift:
            return NInputState::Shift;
        default:
            return 0;
    }
}

void MemoryScreen::ChangeKey(int key, bool isDown, std::u16string_view text) {
    sleptMs_ = 0;
    Desktop& desktop = Desktop::Get();
    desktop.KeyChanged(desktop.GetFocus(),
                       {.type = isDown ? NKeyEvent::Down : NKeyEvent::Up,
                        .key = key,
                        .inputState = pointer_.held,
                        .hostKey = {.code = static_cast<std::uint8_t>(key)}},
                       text);
    if (isDown) {
        pointer_.held |= FlagOf(key);
    } else {
        pointer_.held &= ~FlagOf(key);
    }
}

static int FindKey(char16_t character) {
    if (character >= u'a' && character <= u'z') return character - u'a' + 'A';
    const bool isOnKey = character == u' ' || (character >= u'0' && character <= u'9');
    if (isOnKey) return character;
    return NKey::Other;
}

void MemoryScreen::Type(const NString& text) {
    for (const char16_t character : text) {
        const int key = FindKey(character);
        ChangeKey(key, true, {&character, 1});
        ChangeKey(key, false);
    }
}

void MemoryScreen::DropFiles(NStringList files) {
    if (const DesktopWindow* const window = FindAt(pointer_.point))
        Desktop::Get().FilesDropped(window->handle, std::move(files));
}

std::uint32_t MemoryScreen::GetPixel(NWindowId window, NPoint point) const {
    const Surface& surface = surfaces_.at(window);
    return surface.pixels.at(static_cast<std::size_t>(point.y * surface.size.width + point.x));
}

void MemoryScreen::Create(const DesktopWindow& window) {
    surfaces_[window.handle];
    order_.push_back(window.handle);
}

void MemoryScreen::Destroy(NWindowId window) {
    surfaces_.erase(window);
    std::erase(order_, window);
}

void MemoryScreen::Embed(const DesktopWindow& window) {
    std::erase(order_, window.handle);
    order_.insert(window.host ? order_.begin() : order_.end(), window.handle);
}

void MemoryScreen::SetFocus(const DesktopWindow* window) {
    if (window && !window->host) Embed(*window);  // raises it
}

void MemoryScreen::ShowPicture(NWindowId window, const NRect& area, const Picture& picture) {
    ++pictureCount_;
    Surface& surface = surfaces_.at(window);
    surface.size = picture.size;
    surface.pixels.resize(static_cast<std::size_t>(picture.size.width * picture.size.height));
    for (int y = area.top; y <= area.bottom; ++y) {
        const std::size_t start = static_cast<std::size_t>(y * picture.size.width + area.left);
        const auto* const source = static_cast<const std::uint32_t*>(picture.pixels) + start;
        std::copy_n(source, area.Width(), surface.pixels.begin() + static_cast<std::ptrdiff_t>(start));
    }
}

void MemoryScreen::HandKeyToHost(const DesktopWindow&, const NHostKey& key, bool isDown) {
    hostKeys_.push_back(isDown ? key.code : -key.code);
}

NRect MemoryScreen::GetWorkArea(const NPoint* point) {
    const auto found = std::ranges::find_if(
        workAreas_, [&](const NRect& workArea) { return point && workArea.Contains(*point); });
    return found == workAreas_.end() ? workAreas_.front() : *found;
}

NString MemoryScreen::GetTitleAt(NPoint point) {
    const DesktopWindow* const window = FindAt(point);
    return window ? surfaces_.at(window->handle).title : NString();
}

void MemoryScreen::SetClipboard(const std::string& kind, std::string data) {
    clipboardKind_ = kind;
    clipboard_ = std::move(data);
}

std::optional<std::string> MemoryScreen::GetClipboard(const std::string& kind) {
    if (kind != clipboardKind_) return {};
    return clipboard_;
}

bool MemoryScreen::Sleep(const WakeUp&, std::optional<std::int64_t> milliseconds) {
    if (!milliseconds || sleptMs_ > longestSleepMs) return false;
    sleptMs_ += *milliseconds;
    now_ += *milliseconds;
    return true;
}
