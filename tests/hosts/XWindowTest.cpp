#include <dlfcn.h>
#include <filesystem>
#include <thread>

#include "tests/hosts/Frame.h"
#include "tests/platform/InvisibleServer.h"
#include "tests/streams/TemporaryFolder.h"
#include "tools/host/Vst2Plugin.h"
#include "tools/host/Vst3Plugin.h"

using Vst2::EffectOpcode;

/** A plug-in with an editor, in hosts that have windows of their own. */
class XWindowTest : public testing::Test {
protected:
    ~XWindowTest() override {
        EXPECT_FALSE(dlopen(TEST_EDITOR, RTLD_NOW | RTLD_NOLOAD)) << "a thread or a library still uses it";
    }

    /** Lets the host run until clicks count again: those soon after a window was hidden do not. */
    template <class Idle> void Wait(Idle idle) {
        for (int turn = 0; turn < 15; ++turn) {
            idle();
            host_->Finish();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    }
    void* HostWindow() const { return reinterpret_cast<void*>(std::uintptr_t{host_->window}); }
    std::pair<int, int> GetHostSize() const {
        const auto cookie = xcb_get_geometry(host_->connection, host_->window);
        const XcbAnswer<xcb_get_geometry_reply_t> size(
            xcb_get_geometry_reply(host_->connection, cookie, nullptr));
        return {size->width, size->height};
    }

    /** Whether the plug-in does something by itself. */
    static bool WaitUntil(const std::function<bool()>& isDone) {
        for (int wait = 0; wait < 500 && !isDone(); ++wait)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return isDone();
    }
    int CountColors() const {
        const auto cookie =
            xcb_get_image(host_->connection, XCB_IMAGE_FORMAT_Z_PIXMAP, host_->window, 0, 0, 300, 200, ~0u);
        const XcbAnswer<xcb_get_image_reply_t> image(xcb_get_image_reply(host_->connection, cookie, nullptr));
        const auto* const pixels = reinterpret_cast<const std::uint32_t*>(xcb_get_image_data(image.get()));
        return static_cast<int>(std::set(pixels, pixels + 300 * 200).size());
    }
    int CountVisibleWindows() const {
        const XcbAnswer<xcb_query_tree_reply_t> tree(xcb_query_tree_reply(
            host_->connection, xcb_query_tree(host_->connection, host_->connection.Root()), nullptr));
        const std::span windows(xcb_query_tree_children(tree.get()), tree->children_len);
        return static_cast<int>(std::ranges::count_if(windows, [&](xcb_window_t window) {
            const auto cookie = xcb_get_window_attributes(host_->connection, window);
            const XcbAnswer<xcb_get_window_attributes_reply_t> attributes(
                xcb_get_window_attributes_reply(host_->connection, cookie, nullptr));
            return attributes && attributes->map_state == XCB_MAP_STATE_VIEWABLE;
        }));
    }

    void ClickSofter() { host_->Click(160, 90); }
    void ClickLarger() { host_->Click(260, 90); }
    void ClickAsk() { host_->Click(360, 90); }

    TemporaryFolder home_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (home_ / "").c_str(), 1);
    InvisibleServer server_;
    std::optional<Host> host_{std::in_place};
};

TEST_F(XWindowTest, AHostThatOnlyIdles) {
    Vst2Plugin plugin(TEST_EDITOR, 48000, 64);
    const auto idle = [&] { plugin.Ask(EffectOpcode::EditorIdle); };
    EXPECT_TRUE(plugin.Ask(EffectOpcode::OpenEditor, 0, 0, HostWindow()));
    Wait(idle);
    const double before = plugin.Parameter(0);
    ClickSofter();
    Wait(idle);
    EXPECT_EQ(plugin.Parameter(0), before / 2);

    ClickLarger();
    Wait(idle);
    EXPECT_EQ(GetHostSize(), std::pair(366, 266));

    host_.emplace();  // the old window is gone, and nobody has said so
    Wait(idle);
    plugin.Ask(EffectOpcode::CloseEditor);
    EXPECT_TRUE(plugin.Ask(EffectOpcode::OpenEditor, 0, 0, HostWindow()));
    Wait(idle);
    ClickSofter();
    Wait(idle);
    EXPECT_EQ(plugin.Parameter(0), before / 4);
}

TEST_F(XWindowTest, AHostThatNeverIdles) {
    Vst2Plugin plugin(TEST_EDITOR, 48000, 64);
    EXPECT_TRUE(plugin.Ask(EffectOpcode::OpenEditor, 0, 0, HostWindow()));
    EXPECT_TRUE(WaitUntil([&] { return CountColors() > 1; }));
    const double before = plugin.Parameter(0);
    ClickSofter();
    EXPECT_TRUE(WaitUntil([&] { return plugin.Parameter(0) == before / 2; }));
    ClickAsk();
    EXPECT_TRUE(WaitUntil([&] { return CountVisibleWindows() == 2; }));
    plugin.Ask(EffectOpcode::CloseEditor);
    host_->Finish();
    EXPECT_EQ(CountVisibleWindows(), 1);
}

TEST_F(XWindowTest, AHostWithARunLoop) {
    Vst3Plugin plugin(TEST_EDITOR, 48000, 64);
    Frame frame;
    const double before = plugin.Parameter(0);
    for (int round = 0; round < 3; ++round) {
        const auto view = Steinberg::owned(plugin.Controller().createView("editor"));
        view->setFrame(&frame);
        EXPECT_EQ(view->attached(HostWindow(), "X11EmbedWindowID"), Steinberg::kResultOk);
        Wait(Frame::Run);
        if (round == 1) ClickSofter();
        Wait(Frame::Run);
        view->removed();
    }
    EXPECT_EQ(plugin.Parameter(0), before / 2);
}

TEST_F(XWindowTest, AHostThatFindsALinkToThePlugin) {
    const TemporaryFolder folder;
    const std::string installed = folder / "installed", link = folder / "NBrevane.so";
    std::filesystem::create_directory(installed);
    std::filesystem::copy(PLUGIN, installed);
    std::filesystem::create_directory_symlink(SKIN "/NTexturedStyles", installed + "/NTexturedStyles");
    std::filesystem::create_symlink(installed + "/NBrevane.so", link);
    Vst2Plugin plugin(link, 48000, 64);
    EXPECT_TRUE(plugin.Ask(EffectOpcode::OpenEditor, 0, 0, HostWindow()));
    plugin.Ask(EffectOpcode::CloseEditor);
}
