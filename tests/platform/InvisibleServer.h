#pragma once

#include <gtest/gtest.h>
#include <map>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>
#include <xcb/xinput.h>
#include <xcb/xtest.h>

#include "platform/XcbConnection.h"

/** An X server that shows nothing, for as long as it lives. */
class InvisibleServer {
public:
    explicit InvisibleServer(int depth = 24) {
        int channel[2];
        EXPECT_EQ(pipe(channel), 0);
        const std::string descriptor = std::to_string(channel[1]);
        const std::string screen = "1000x800x" + std::to_string(depth);
        const char* const arguments[] = {"Xvfb",      "-displayfd", descriptor.c_str(),
                                         "-screen",   "0",          screen.c_str(),
                                         "-nolisten", "tcp",        nullptr};
        EXPECT_EQ(posix_spawnp(&process_, "Xvfb", nullptr, nullptr, const_cast<char**>(arguments), environ),
                  0);
        close(channel[1]);
        std::string display = ":";
        for (char character; read(channel[0], &character, 1) == 1 && character != '\n';) display += character;
        close(channel[0]);
        setenv("DISPLAY", display.c_str(), 1);
        setenv("LC_ALL", "hsb_DE.UTF-8", 1);  // has no table of its own for dead keys
    }
    ~InvisibleServer() {
        kill(process_, SIGTERM);
        waitpid(process_, nullptr, 0);
    }

private:
    pid_t process_ = 0;
};

/** Another program on the same screen: the host, with the user before it. */
class Host {
public:
    Host() {
        const std::uint32_t events = XCB_EVENT_MASK_KEY_PRESS | XCB_EVENT_MASK_KEY_RELEASE;
        xcb_create_window(connection, 0, window, connection.Root(), 100, 50, 400, 300, 0,
                          XCB_WINDOW_CLASS_INPUT_OUTPUT, XCB_COPY_FROM_PARENT, XCB_CW_EVENT_MASK, &events);
        xcb_map_window(connection, window);
        xcb_set_input_focus(connection, XCB_INPUT_FOCUS_PARENT, window, XCB_CURRENT_TIME);
        Finish();
    }

    /** Waits until the server has done all. */
    void Finish() {
        std::free(xcb_get_input_focus_reply(connection, xcb_get_input_focus(connection), nullptr));
    }

    /** Has the server take what the following functions move for a device of this computer. */
    void PlugInMouse() {
        constexpr int fakeMouse = 4;
        constexpr std::string_view file = "/dev/input/mice";  // 16 bytes with the end: whole units of 4
        xcb_input_xi_change_property(connection, fakeMouse, XCB_PROP_MODE_REPLACE, 8,
                                     connection.Atom("Device Node"), XCB_ATOM_STRING, file.size() + 1,
                                     file.data());
        Finish();
    }
    /** As tablets and touch screens do. */
    void MoveMouse(int x, int y) { Fake(XCB_MOTION_NOTIFY, 0, x, y); }
    void MoveMouseBy(int x, int y) { Fake(XCB_MOTION_NOTIFY, 1, x, y); }
    void Press() { Fake(XCB_BUTTON_PRESS, XCB_BUTTON_INDEX_1); }
    void Release() { Fake(XCB_BUTTON_RELEASE, XCB_BUTTON_INDEX_1); }
    void Click(int x, int y) {
        MoveMouse(x, y);
        Press();
        Release();
    }
    void Hold(std::uint8_t keyCode) { Fake(XCB_KEY_PRESS, keyCode); }
    void LetGo(std::uint8_t keyCode) { Fake(XCB_KEY_RELEASE, keyCode); }
    void Type(std::uint8_t keyCode) {
        Hold(keyCode);
        LetGo(keyCode);
    }
    /** How many keys have come here since the last call. */
    int CountKeys() {
        Finish();
        int count = 0;
        while (const XcbEvent event = connection.TakeEvent()) count += KindOf(*event) == XCB_KEY_PRESS;
        return count;
    }

    /** Gives copied or dragged data, by their kinds, until others have asked for all of them. */
    void GiveData(std::map<std::string, std::string> data) {
        for (int patience = 1000; patience > 0 && !data.empty(); --patience) {
            const XcbEvent event = connection.TakeEvent();
            if (!event) usleep(1000);
            if (!event || KindOf(*event) != XCB_SELECTION_REQUEST) continue;
            const auto& request = As<xcb_selection_request_event_t>(*event);
            std::erase_if(data, [&](const auto& entry) {
                const bool isWanted = connection.Atom(entry.first) == request.target;
                if (isWanted) Give(request, entry.second);
                return isWanted;
            });
        }
        Finish();
        EXPECT_TRUE(data.empty());
    }

    XcbConnection connection;
    const xcb_window_t window = xcb_generate_id(connection);

private:
    void Give(const xcb_selection_request_event_t& request, const std::string& data) {
        connection.SetProperty(request.requestor, request.property, request.target, data);
        xcb_selection_notify_event_t answer = {};
        answer.response_type = XCB_SELECTION_NOTIFY;
        answer.requestor = request.requestor;
        answer.selection = request.selection;
        answer.target = request.target;
        answer.property = request.property;
        xcb_send_event(connection, false, request.requestor, 0, reinterpret_cast<const char*>(&answer));
    }
    void Fake(std::uint8_t kind, std::uint8_t detail, int x = 0, int y = 0) {
        xcb_test_fake_input(connection, kind, detail, XCB_CURRENT_TIME, connection.Root(),
                            static_cast<std::int16_t>(x), static_cast<std::int16_t>(y), 0);
        Finish();
    }
};
