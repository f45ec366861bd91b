#include "platform/XcbScreen.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <limits>
#include <xcb/randr.h>
#include <xcb/render.h>
#include <xcb/shape.h>
#include <xcb/xfixes.h>

/** To ask a server for what it does not know would end the connection. */
static bool HasAllExtensions(const XcbConnection& connection) {
    return std::ranges::all_of(
        std::array{&xcb_randr_id, &xcb_render_id, &xcb_shape_id, &xcb_xfixes_id},
        [&](xcb_extension_t* extension) { return connection.FindExtension(*extension) != nullptr; });
}

std::unique_ptr<XcbScreen> XcbScreen::Open() {
    auto connection = std::make_unique<XcbConnection>();
    if (connection->IsLost() || !HasAllExtensions(*connection)) return nullptr;
    const std::optional<Format> format = FindFormat(*connection);
    if (!format) return nullptr;
    return std::unique_ptr<XcbScreen>(new XcbScreen(std::move(connection), *format));
}

XcbScreen::XcbScreen(std::unique_ptr<XcbConnection> connection, const Format& format)
    : ownedConnection_(std::move(connection)),
      connection_(*ownedConnection_),
      format_(format),
      keyboard_(connection_),
      keyGrabs_(connection_, keyboard_),
      drops_(connection_) {
    WatchPressesElsewhere();
}

/** A visual of this depth whose pixels are like ours, or null. */
static const xcb_visualtype_t* FindVisual(const xcb_screen_t& screen, std::uint8_t depth) {
    for (auto i = xcb_screen_allowed_depths_iterator(&screen); i.rem; xcb_depth_next(&i))
        for (auto visual = xcb_depth_visuals_iterator(i.data); visual.rem; xcb_visualtype_next(&visual)) {
            const bool isLikeOurs =
                visual.data->_class == XCB_VISUAL_CLASS_TRUE_COLOR && visual.data->red_mask == 0xFF0000;
            if (i.data->depth == depth && isLikeOurs) return visual.data;
        }
    return nullptr;
}

/** Screens with 30 or 16 bits of colour have pixels like ours only at a depth of 32, with transparency. */
std::optional<XcbScreen::Format> XcbScreen::FindFormat(XcbConnection& connection) {
    const xcb_screen_t& screen = connection.Screen();
    for (const std::uint8_t depth : {24, 32}) {
        const xcb_visualtype_t* const visual = FindVisual(screen, depth);
        if (!visual) continue;
        const xcb_colormap_t colormap = xcb_generate_id(connection);
        xcb_create_colormap(connection, XCB_COLORMAP_ALLOC_NONE, colormap, screen.root, visual->visual_id);
        return Format{depth, visual->visual_id, colormap};
    }
    return {};
}

std::int64_t XcbScreen::Now() const {
    using namespace std::chrono;
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

bool XcbScreen::Sleep(const WakeUp& wakeUp, std::optional<std::int64_t>) {
    wakeUp.Wait();
    return !connection_.IsLost();
}

void XcbScreen::SetClipboard(const std::string& kind, std::string data) {
    clipboard_.Set(kind, std::move(data));
}

std::optional<std::string> XcbScreen::GetClipboard(const std::string& kind) { return clipboard_.Get(kind); }

/** How far a point lies outside of an area. */
static int GetDistance(const NRect& area, NPoint point) {
    const int x = std::max({area.left - point.x, 0, point.x - area.right});
    const int y = std::max({area.top - point.y, 0, point.y - area.bottom});
    return x + y;
}

NRect XcbScreen::GetWorkArea(const NPoint* point) {
    const NRect monitor = FindMonitor(point);
    const NRect inside = monitor & GetRoomBetweenPanels();
    return inside.IsEmpty() ? monitor : inside;
}

/** The monitor that is nearest to a point, or without one the user's first. */
NRect XcbScreen::FindMonitor(const NPoint* point) {
    const xcb_screen_t& screen = connection_.Screen();
    NRect monitor = NRect::Of({screen.width_in_pixels, screen.height_in_pixels});
    int leastDistance = std::numeric_limits<int>::max();

    const auto cookie = xcb_randr_get_monitors(connection_, connection_.Root(), true);
    const XcbAnswer<xcb_randr_get_monitors_reply_t> monitors(
        xcb_randr_get_monitors_reply(connection_, cookie, nullptr));
    if (!monitors) return monitor;
    for (auto i = xcb_randr_get_monitors_monitors_iterator(monitors.get()); i.rem;
         xcb_randr_monitor_info_next(&i)) {
        const NRect area = NRect::Of({i.data->x, i.data->y}, {i.data->width, i.data->height});
        const int distance = point ? GetDistance(area, *point) : !i.data->primary;
        if (distance >= leastDistance) continue;
        leastDistance = distance;
        monitor = area;
    }
    return monitor;
}

/** Over all monitors, as the window manager tells it for each of its desktops. */
NRect XcbScreen::GetRoomBetweenPanels() {
    const XcbConnection::Property areas =
        connection_.GetProperty(connection_.Root(), connection_.Atom("_NET_WORKAREA"));
    const XcbConnection::Property current =
        connection_.GetProperty(connection_.Root(), connection_.Atom("_NET_CURRENT_DESKTOP"));
    const std::size_t first = current.Numbers().empty() ? 0 : 4 * std::size_t{current.Numbers()[0]};
    if (areas.Numbers().size() < first + 4) return NRect::Of({32767, 32767});
    const auto area = areas.Numbers().subspan(first, 4);
    const auto number = [&](std::size_t index) { return static_cast<int>(area[index]); };
    return NRect::Of({number(0), number(1)}, {number(2), number(3)});
}
