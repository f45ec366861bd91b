#include <xcb/shape.h>

#include "core/NThread.h"
#include "platform/Desktop.h"
#include "platform/XcbScreen.h"
#include "streams/NEncoding.h"

// Windows: how they are made, placed, shown and filled.

static constexpr std::uint32_t windowEvents =
    XCB_EVENT_MASK_EXPOSURE | XCB_EVENT_MASK_STRUCTURE_NOTIFY | XCB_EVENT_MASK_FOCUS_CHANGE |
    XCB_EVENT_MASK_POINTER_MOTION | XCB_EVENT_MASK_BUTTON_PRESS | XCB_EVENT_MASK_BUTTON_RELEASE |
    XCB_EVENT_MASK_ENTER_WINDOW | XCB_EVENT_MASK_LEAVE_WINDOW |
    XCB_EVENT_MASK_OWNER_GRAB_BUTTON;  // events of a held button name the window under the pointer, too
static constexpr std::uint32_t keyEvents =
    XCB_EVENT_MASK_KEY_PRESS | XCB_EVENT_MASK_KEY_RELEASE | XCB_EVENT_MASK_KEYMAP_STATE;

static constexpr int mostPixels = 60'000;            // every server takes so many at once
static constexpr std::uint32_t opaque = 0xFF000000;  // else a compositing manager shows what lies below

xcb_window_t XcbScreen::GetHost(const DesktopWindow& window) {
    return static_cast<xcb_window_t>(window.host);
}

xcb_window_t XcbScreen::GetId(NWindowId window) const {
    const auto found = natives_.find(window);
    return found == natives_.end() ? XCB_NONE : found->second.id;
}

NWindowId XcbScreen::FindWindow(xcb_window_t id) const {
    const auto found =
        std::ranges::find_if(natives_, [&](const auto& entry) { return entry.second.id == id; });
    return found == natives_.end() ? NWindowId::None : found->first;
}

void XcbScreen::Create(const DesktopWindow& window) {
    const xcb_window_t id = xcb_generate_id(connection_);
    natives_[window.handle] = {id};
    const std::uint32_t values[] = {0, XCB_GRAVITY_NORTH_WEST, format_.colormap};
    xcb_create_window(connection_, format_.depth, id, connection_.Root(), 0, 0, 1, 1, 0,
                      XCB_WINDOW_CLASS_INPUT_OUTPUT, format_.visual,
                      XCB_CW_BORDER_PIXEL | XCB_CW_BIT_GRAVITY | XCB_CW_COLORMAP, values);
    if (context_ == XCB_NONE) {
        context_ = xcb_generate_id(connection_);
        xcb_create_gc(connection_, context_, id, 0, nullptr);
    }
    const auto set = [&](const char* name, XcbConnection::Numbers numbers) {
        connection_.SetProperty(id, connection_.Atom(name), connection_.Atom(name), numbers);
    };
    set("_MOTIF_WM_HINTS", {2, 0, 0, 0, 0});  // without a frame
    set("_XEMBED_INFO", {0, 1});              // to be seen at once
    connection_.SetProperty(id, connection_.Atom("WM_PROTOCOLS"), XCB_ATOM_ATOM,
                            {connection_.Atom("WM_DELETE_WINDOW")});
    if (window.kind == NSystemWindow::Kind::Tool)
        connection_.SetProperty(id, connection_.Atom("_NET_WM_STATE"), XCB_ATOM_ATOM,
                                {connection_.Atom("_NET_WM_STATE_SKIP_TASKBAR")});
    Place(window);
    SelectEvents(window);
    AcceptFiles(window);
}

void XcbScreen::Destroy(NWindowId window) {
    xcb_destroy_window(connection_, GetId(window));
    natives_.erase(window);
}

void XcbScreen::SelectEvents(const DesktopWindow& window) {
    const std::uint32_t events = windowEvents | (window.TakesKeys() ? keyEvents : 0);
    xcb_change_window_attributes(connection_, GetId(window.handle), XCB_CW_EVENT_MASK, &events);
}

/** Hosts make their window on a connection of their own. The server may come to ours first. */
void XcbScreen::AwaitHost(const DesktopWindow& window) {
    constexpr int patienceMs = 100;
    const std::int64_t end = Now() + patienceMs;
    while (GetSize(GetHost(window)) == NSize() && Now() < end) NSleep(1);
}

/** Makes a new X window for each host: a window manager may still carry out requests about the old one. */
void XcbScreen::Embed(const DesktopWindow& window) {
    if (window.host) {
        AwaitHost(window);
        Destroy(window.handle);
        Create(window);
    }
    const xcb_window_t parent = window.host ? GetHost(window) : connection_.Root();
    xcb_reparent_window(connection_, GetId(window.handle), parent,
                        static_cast<std::int16_t>(window.place.left),
                        static_cast<std::int16_t>(window.place.top));
    SelectEvents(window);
    Native& native = natives_.at(window.handle);
    native = {.id = native.id, .resizedMs = Now()};
}

void XcbScreen::Place(const DesktopWindow& window) {
    const NRect& place = window.place;
    const std::uint32_t values[] = {static_cast<std::uint32_t>(place.left),
                                    static_cast<std::uint32_t>(place.top),
                                    static_cast<std::uint32_t>(std::max(window.Size().width, 1)),
                                    static_cast<std::uint32_t>(std::max(window.Size().height, 1))};
    xcb_configure_window(
        connection_, GetId(window.handle),
        XCB_CONFIG_WINDOW_X | XCB_CONFIG_WINDOW_Y | XCB_CONFIG_WINDOW_WIDTH | XCB_CONFIG_WINDOW_HEIGHT,
        values);
    if (window.host) natives_.at(window.handle).resizedMs = Now();
}

static constexpr std::uint32_t leastAndMostSize = 0x30;  // the flags of both in WM_NORMAL_HINTS

/** Also says that our places are those of the windows themselves, whatever frames they get. */
void XcbScreen::LimitSize(const DesktopWindow& window) {
    constexpr std::uint32_t userPosition = 1, gravity = 0x200;
    const std::uint32_t limits = window.host ? 0 : leastAndMostSize;
    const auto number = [](int extent) {
        constexpr int largest = 32767;  // that X knows
        return static_cast<std::uint32_t>(std::min(extent, largest));
    };
    const auto [leastWidth, leastHeight] = window.leastSize;
    const auto [mostWidth, mostHeight] = window.mostSize;
    connection_.SetProperty(
        GetId(window.handle), XCB_ATOM_WM_NORMAL_HINTS, XCB_ATOM_WM_SIZE_HINTS,
        {userPosition | gravity | limits, 0, 0, 0, 0, number(leastWidth), number(leastHeight),
         number(mostWidth), number(mostHeight), 0, 0, 0, 0, 0, 0, 0, 0, XCB_GRAVITY_STATIC});
}

/** What the host has around its window keeps its width. */
void XcbScreen::ResizeHost(const DesktopWindow& window, NSize size) {
    const xcb_window_t host = GetHost(window), top = FindTop(host);
    const NSize topSize = GetSize(top) + size - GetSize(host);
    AllowSize(top, topSize);
    SetSize(top, topSize);
    SetSize(host, size);
}

/** Some hosts have the window manager keep their window at one size. From now on that is the new one. */
void XcbScreen::AllowSize(xcb_window_t top, NSize size) {
    constexpr std::size_t least = 5, most = 7;
    const XcbConnection::Property property = connection_.GetProperty(top, XCB_ATOM_WM_NORMAL_HINTS);
    std::vector hints(property.Numbers().begin(), property.Numbers().end());
    if (hints.size() <= most + 1 || (hints[0] & leastAndMostSize) != leastAndMostSize) return;
    if (hints[least] != hints[most] || hints[least + 1] != hints[most + 1]) return;
    hints[least] = hints[most] = static_cast<std::uint32_t>(size.width);
    hints[least + 1] = hints[most + 1] = static_cast<std::uint32_t>(size.height);
    xcb_change_property(connection_, XCB_PROP_MODE_REPLACE, top, XCB_ATOM_WM_NORMAL_HINTS,
                        XCB_ATOM_WM_SIZE_HINTS, 32, static_cast<std::uint32_t>(hints.size()), hints.data());
}

NSize XcbScreen::GetSize(xcb_window_t id) {
    const auto cookie = xcb_get_geometry(connection_, id);
    const XcbAnswer<xcb_get_geometry_reply_t> place(xcb_get_geometry_reply(connection_, cookie, nullptr));
    return place ? NSize{place->width, place->height} : NSize{};
}

void XcbScreen::SetSize(xcb_window_t id, NSize size) {
    const std::uint32_t values[] = {static_cast<std::uint32_t>(std::max(size.width, 1)),
                                    static_cast<std::uint32_t>(std::max(size.height, 1))};
    xcb_configure_window(connection_, id, XCB_CONFIG_WINDOW_WIDTH | XCB_CONFIG_WINDOW_HEIGHT, values);
}

void XcbScreen::Show(const DesktopWindow& window) {
    const xcb_window_t id = GetId(window.handle);
    if (!window.isVisible) {
        PassKeysToOwner(window);
        xcb_unmap_window(connection_, id);
        return connection_.SendUnmapped(id);
    }
    if (window.isMinimized) {
        constexpr std::uint32_t iconic = 3;
        return connection_.SendToManager(id, "WM_CHANGE_STATE", {iconic});
    }
    WatchHostOf(window);
    const std::uint32_t isUnmanaged = window.isMenu;
    xcb_change_window_attributes(connection_, id, XCB_CW_OVERRIDE_REDIRECT, &isUnmanaged);
    LimitSize(window);
    xcb_map_window(connection_, id);
    const std::uint32_t above = XCB_STACK_MODE_ABOVE;
    xcb_configure_window(connection_, id, XCB_CONFIG_WINDOW_STACK_MODE, &above);
    if (!window.host && !window.isMenu) InsistOnPlace(window);
}

/**
 * Some window managers move a new window to make room for a frame, or take one that is as high as the screen
 * for maximized, and keep it so.
 */
void XcbScreen::InsistOnPlace(const DesktopWindow& window) {
    constexpr std::uint32_t remove = 0, byProgram = 1;
    connection_.SendToManager(GetId(window.handle), "_NET_WM_STATE",
                              {remove, connection_.Atom("_NET_WM_STATE_MAXIMIZED_HORZ"),
                               connection_.Atom("_NET_WM_STATE_MAXIMIZED_VERT"), byProgram});
    Place(window);
}

/**
 * Keeps a dialog above its owner, and all above the host's window. Learns when that one is hidden. The host
 * may have put the editor into another one since the last time.
 */
void XcbScreen::WatchHostOf(const DesktopWindow& window) {
    const NWindowId editor = Desktop::Get().FindEditor(window.handle);
    const DesktopWindow* const editorWindow = Desktop::Get().Find(editor);
    xcb_window_t top = GetId(editor);
    if (editorWindow->host) {
        top = natives_.at(editor).hostTop = FindTop(GetHost(*editorWindow));
        const std::uint32_t events =
            XCB_EVENT_MASK_STRUCTURE_NOTIFY | XCB_EVENT_MASK_PROPERTY_CHANGE | XCB_EVENT_MASK_FOCUS_CHANGE;
        for (const xcb_window_t watched : {top, GetHost(*editorWindow), connection_.Root()})
            xcb_change_window_attributes(connection_, watched, XCB_CW_EVENT_MASK, &events);
    }
    if (editor == window.handle) return;
    NWindowId owner = window.owner;
    const auto isManaged = [](const DesktopWindow& owning) { return owning.isVisible && !owning.isMenu; };
    while (owner != editor && !isManaged(*Desktop::Get().Find(owner)))
        owner = Desktop::Get().Find(owner)->owner;
    connection_.SetProperty(GetId(window.handle), XCB_ATOM_WM_TRANSIENT_FOR, XCB_ATOM_WINDOW,
                            {owner == editor ? top : GetId(owner)});
    if (!window.isMenu)
        connection_.SetProperty(GetId(window.handle), connection_.Atom("_NET_WM_WINDOW_TYPE"), XCB_ATOM_ATOM,
                                {connection_.Atom("_NET_WM_WINDOW_TYPE_DIALOG")});
}

/** The window around another one that the window manager has in its care. */
xcb_window_t XcbScreen::FindTop(xcb_window_t window) {
    const xcb_atom_t mark = connection_.Atom("WM_STATE");
    while (connection_.GetProperty(window, mark).type == XCB_NONE) {
        const auto cookie = xcb_query_tree(connection_, window);
        const XcbAnswer<xcb_query_tree_reply_t> tree(xcb_query_tree_reply(connection_, cookie, nullptr));
        if (!tree || tree->parent == connection_.Root() || tree->parent == XCB_NONE) break;
        window = tree->parent;
    }
    return window;
}

void XcbScreen::SetTitle(NWindowId window, const NString& title) {
    connection_.SetProperty(GetId(window), connection_.Atom("_NET_WM_NAME"), connection_.Atom("UTF8_STRING"),
                            NToUTF8(title));
}

void XcbScreen::SetShape(NWindowId window, std::span<const NRect> parts) {
    if (parts.empty()) {
        xcb_shape_mask(connection_, XCB_SHAPE_SO_SET, XCB_SHAPE_SK_BOUNDING, GetId(window), 0, 0, XCB_NONE);
        return;
    }
    std::vector<xcb_rectangle_t> rectangles;
    for (const NRect& part : parts)
        rectangles.push_back({static_cast<std::int16_t>(part.left), static_cast<std::int16_t>(part.top),
                              static_cast<std::uint16_t>(part.Width()),
                              static_cast<std::uint16_t>(part.Height())});
    xcb_shape_rectangles(connection_, XCB_SHAPE_SO_SET, XCB_SHAPE_SK_BOUNDING, XCB_CLIP_ORDERING_UNSORTED,
                         GetId(window), 0, 0, static_cast<std::uint32_t>(rectangles.size()),
                         rectangles.data());
}

/** In bands, since there is a limit to what the server takes at once. */
void XcbScreen::ShowPicture(NWindowId window, const NRect& area, const Picture& picture) {
    const int width = area.Width();
    const int mostRows = std::max(mostPixels / width, 1);
    const auto* const pixels = static_cast<const std::uint32_t*>(picture.pixels);
    for (int top = area.top; top <= area.bottom; top += mostRows) {
        const int rows = std::min(mostRows, area.bottom - top + 1);
        pixels_.clear();
        for (int y = top; y < top + rows; ++y) {
            const std::uint32_t* const row = pixels + std::ptrdiff_t{y} * picture.size.width;
            pixels_.insert(pixels_.end(), row + area.left, row + area.right + 1);
        }
        for (std::uint32_t& pixel : pixels_) pixel |= opaque;
        xcb_put_image(connection_, XCB_IMAGE_FORMAT_Z_PIXMAP, GetId(window), context_,
                      static_cast<std::uint16_t>(width), static_cast<std::uint16_t>(rows),
                      static_cast<std::int16_t>(area.left), static_cast<std::int16_t>(top), 0, format_.depth,
                      static_cast<std::uint32_t>(pixels_.size() * sizeof(std::uint32_t)),
                      reinterpret_cast<const std::uint8_t*>(pixels_.data()));
    }
}

NPoint XcbScreen::GetOrigin(const DesktopWindow& window) {
    return window.host ? FindOrigin(GetId(window.handle)) : window.place.TopLeft();
}

NPoint XcbScreen::FindOrigin(xcb_window_t id) {
    const auto cookie = xcb_translate_coordinates(connection_, id, connection_.Root(), 0, 0);
    const XcbAnswer<xcb_translate_coordinates_reply_t> origin(
        xcb_translate_coordinates_reply(connection_, cookie, nullptr));
    return origin ? NPoint{origin->dst_x, origin->dst_y} : NPoint();
}

/** The first one with a title on the way from the outermost window to the innermost. */
NString XcbScreen::GetTitleAt(NPoint point) {
    const auto x = static_cast<std::int16_t>(point.x), y = static_cast<std::int16_t>(point.y);
    xcb_window_t window = connection_.Root();
    while (window != XCB_NONE) {
        const auto cookie = xcb_translate_coordinates(connection_, connection_.Root(), window, x, y);
        const XcbAnswer<xcb_translate_coordinates_reply_t> inside(
            xcb_translate_coordinates_reply(connection_, cookie, nullptr));
        window = inside ? inside->child : XCB_NONE;
        const std::string title = connection_.GetProperty(window, connection_.Atom("_NET_WM_NAME")).bytes;
        if (!title.empty()) return NFromUTF8(title);
    }
    return {};
}
