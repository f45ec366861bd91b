#include <cstdlib>
#include <xcb/render.h>
#include <xcb/xinput.h>

#include "platform/Desktop.h"
#include "platform/XcbScreen.h"

// The pointer and its looks.

PointerState XcbScreen::GetPointer() {
    const auto cookie = xcb_query_pointer(connection_, connection_.Root());
    const XcbAnswer<xcb_query_pointer_reply_t> answer(xcb_query_pointer_reply(connection_, cookie, nullptr));
    return answer ? PointerState{{answer->root_x, answer->root_y}, GetHeld(answer->mask)} : PointerState();
}

void XcbScreen::MovePointer(NPoint point) {
    pointerRequest_ = xcb_warp_pointer(connection_, XCB_NONE, connection_.Root(), 0, 0, 0, 0,
                                       static_cast<std::int16_t>(point.x), static_cast<std::int16_t>(point.y))
                          .sequence;
}

/** What moves the pointer now, as the server tells it for each of its axes. */
static std::optional<xcb_input_valuator_class_t> FindPointerAxis(xcb_connection_t* connection) {
    const XcbAnswer<xcb_input_xi_get_client_pointer_reply_t> pointer(xcb_input_xi_get_client_pointer_reply(
        connection, xcb_input_xi_get_client_pointer(connection, XCB_NONE), nullptr));
    if (!pointer) return {};
    const XcbAnswer<xcb_input_xi_query_device_reply_t> devices(xcb_input_xi_query_device_reply(
        connection, xcb_input_xi_query_device(connection, pointer->deviceid), nullptr));
    if (!devices || devices->num_infos == 0) return {};
    const auto device = xcb_input_xi_query_device_infos_iterator(devices.get());
    for (auto i = xcb_input_xi_device_info_classes_iterator(device.data); i.rem;
         xcb_input_device_class_next(&i))
        if (i.data->type == XCB_INPUT_DEVICE_CLASS_TYPE_VALUATOR)
            return *reinterpret_cast<const xcb_input_valuator_class_t*>(i.data);
    return {};
}

/**
 * Only mice and touchpads that are plugged in here obey. Those of a Wayland desktop, of a virtual machine and
 * of remote users are somewhere else, whatever the server believes.
 */
bool XcbScreen::CanMovePointer() {
    if (!connection_.FindExtension(xcb_input_id)) return false;
    const std::optional<xcb_input_valuator_class_t> axis = FindPointerAxis(connection_);
    if (!axis || axis->mode != XCB_INPUT_VALUATOR_MODE_RELATIVE) return false;
    const auto cookie = xcb_input_xi_get_property(
        connection_, axis->sourceid, false, connection_.Atom("Device Node"), XCB_GET_PROPERTY_TYPE_ANY, 0, 0);
    const XcbAnswer<xcb_input_xi_get_property_reply_t> file(
        xcb_input_xi_get_property_reply(connection_, cookie, nullptr));
    return file && file->type != XCB_NONE;
}

static std::uint32_t Premultiply(std::uint32_t pixel) {
    const std::uint32_t alpha = pixel >> 24;
    std::uint32_t result = pixel & 0xFF000000;
    for (const int shift : {0, 8, 16}) result |= (pixel >> shift & 0xFF) * alpha / 255 << shift;
    return result;
}

/** The server's number for pixels with 8 bits each of alpha, red, green and blue. */
static xcb_render_pictformat_t FindAlphaFormat(xcb_connection_t* connection) {
    const auto cookie = xcb_render_query_pict_formats(connection);
    const XcbAnswer<xcb_render_query_pict_formats_reply_t> formats(
        xcb_render_query_pict_formats_reply(connection, cookie, nullptr));
    if (!formats) return XCB_NONE;
    for (auto i = xcb_render_query_pict_formats_formats_iterator(formats.get()); i.rem;
         xcb_render_pictforminfo_next(&i)) {
        const xcb_render_directformat_t& channels = i.data->direct;
        const bool isWanted = i.data->depth == 32 && channels.alpha_mask == 0xFF &&
                              channels.alpha_shift == 24 && channels.red_shift == 16;
        if (isWanted) return i.data->id;
    }
    return XCB_NONE;
}

CursorId XcbScreen::MakeCursor(const Picture& picture, NPoint hotSpot) {
    const auto width = static_cast<std::uint16_t>(picture.size.width),
               height = static_cast<std::uint16_t>(picture.size.height);
    const auto* const source = static_cast<const std::uint32_t*>(picture.pixels);
    std::vector<std::uint32_t> pixels(source, source + std::ptrdiff_t{width} * height);
    std::ranges::transform(pixels, pixels.begin(), Premultiply);

    const xcb_pixmap_t pixmap = xcb_generate_id(connection_);
    const xcb_gcontext_t context = xcb_generate_id(connection_);
    const xcb_render_picture_t image = xcb_generate_id(connection_);
    const xcb_cursor_t cursor = xcb_generate_id(connection_);
    constexpr std::uint8_t depth = 32;
    xcb_create_pixmap(connection_, depth, pixmap, connection_.Root(), width, height);
    xcb_create_gc(connection_, context, pixmap, 0, nullptr);
    xcb_put_image(connection_, XCB_IMAGE_FORMAT_Z_PIXMAP, pixmap, context, width, height, 0, 0, 0, depth,
                  static_cast<std::uint32_t>(pixels.size() * sizeof(std::uint32_t)),
                  reinterpret_cast<const std::uint8_t*>(pixels.data()));
    xcb_render_create_picture(connection_, image, pixmap, FindAlphaFormat(connection_), 0, nullptr);
    xcb_render_create_cursor(connection_, cursor, image, static_cast<std::uint16_t>(hotSpot.x),
                             static_cast<std::uint16_t>(hotSpot.y));
    xcb_render_free_picture(connection_, image);
    xcb_free_gc(connection_, context);
    xcb_free_pixmap(connection_, pixmap);
    return CursorId{cursor};
}

void XcbScreen::DestroyCursor(CursorId cursor) {
    xcb_free_cursor(connection_, static_cast<xcb_cursor_t>(cursor));
}

void XcbScreen::SetCursor(NWindowId window, CursorId cursor) {
    const xcb_cursor_t id = static_cast<xcb_cursor_t>(cursor);
    xcb_change_window_attributes(connection_, GetId(window), XCB_CW_CURSOR, &id);
}

void XcbScreen::AcceptFiles(const DesktopWindow& window) {
    drops_.Accept(GetId(window.handle), window.acceptsFiles);
}
