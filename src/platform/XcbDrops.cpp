#include "platform/XcbDrops.h"

#include "core/NHex.h"
#include "streams/NEncoding.h"

static constexpr std::uint32_t protocolVersion = 5;

void XcbDrops::Accept(xcb_window_t window, bool accept) {
    const xcb_atom_t name = connection_.Atom("XdndAware");
    if (accept) {
        connection_.SetProperty(window, name, XCB_ATOM_ATOM, {protocolVersion});
    } else {
        xcb_delete_property(connection_, window, name);
    }
}

std::optional<XcbDrops::Drop> XcbDrops::HandleEvent(const xcb_generic_event_t& event) {
    const int type = KindOf(event);
    if (type == XCB_CLIENT_MESSAGE) HandleMessage(As<xcb_client_message_event_t>(event));
    if (type != XCB_SELECTION_NOTIFY) return {};
    const auto& answer = As<xcb_selection_notify_event_t>(event);
    if (answer.selection != connection_.Atom("XdndSelection")) return {};
    return Receive(answer);
}

/** What is no list of files turns out to be empty in the end. */
void XcbDrops::HandleMessage(const xcb_client_message_event_t& message) {
    const std::uint32_t* const data = message.data.data32;
    if (message.type == connection_.Atom("XdndPosition")) {
        const std::uint32_t accepted = 1;
        connection_.SendMessage(data[0], data[0], "XdndStatus",
                                {message.window, accepted, 0, 0, connection_.Atom("XdndActionCopy")});
    }
    if (message.type == connection_.Atom("XdndDrop")) {
        source_ = data[0];
        xcb_convert_selection(connection_, message.window, connection_.Atom("XdndSelection"),
                              connection_.Atom("text/uri-list"), connection_.Atom("XdndSelection"), data[2]);
    }
}

XcbDrops::Drop XcbDrops::Receive(const xcb_selection_notify_event_t& answer) {
    const std::string uris = connection_.GetProperty(answer.requestor, answer.property, true).bytes;
    const std::uint32_t isDone = 1;
    connection_.SendMessage(source_, source_, "XdndFinished",
                            {answer.requestor, isDone, connection_.Atom("XdndActionCopy")});
    return {answer.requestor, NParseFileList(uris)};
}

/** "%20" is a blank. What is no hexadecimal number stays as it is. */
static std::string DecodePercents(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool isCode = text[i] == '%' && i + 2 < text.size() && NFindHexDigit(text[i + 1]) < 16 &&
                            NFindHexDigit(text[i + 2]) < 16;
        if (!isCode) {
            decoded += text[i];
            continue;
        }
        decoded += static_cast<char>(NHexDigitValue(text[i + 1]) << 4 | NHexDigitValue(text[i + 2]));
        i += 2;
    }
    return decoded;
}

NStringList NParseFileList(const std::string& uris) {
    constexpr std::string_view scheme = "file://";
    NStringList files;
    std::string_view rest = uris;
    while (!rest.empty()) {
        const std::string_view line = rest.substr(0, rest.find_first_of("\r\n"));
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        if (!line.starts_with(scheme)) continue;
        const std::size_t path = line.find('/', scheme.size());  // behind the name of the computer
        if (path != line.npos) files.Add(NFromUTF8(DecodePercents(line.substr(path))));
    }
    return files;
}
