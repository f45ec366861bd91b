#pragma once

#include <map>

#include "platform/Screen.h"

/**
 * A screen in memory, for tests. They do what users do, and see what users would see:
 *
 *     MemoryScreen& screen = MemoryScreen::Use();
 *     screen.Click({40, 20});
 *     Pump();
 *     EXPECT_EQ(screen.GetPixel(window, {40, 20}), 0xFFFFFFFF);
 *
 * Its clock goes on only with Advance, and to the next timer when the program waits.
 */
class MemoryScreen final : public Screen {
public:
    /** Makes a new one the screen of this program, whose windows have to be gone. */
    static MemoryScreen& Use();

    void MoveMouse(NPoint point);
    void Press(int button = NMouseButton::Left) { ChangeButton(button, true); }
    void Release(int button = NMouseButton::Left) { ChangeButton(button, false); }
    void Click(NPoint point, int button = NMouseButton::Left);
    void TurnWheel(int notches);
    void PressKey(int key) { ChangeKey(key, true); }
    void ReleaseKey(int key) { ChangeKey(key, false); }
    void Type(const NString& text);
    void DropFiles(NStringList files);
    /** Tablets and Wayland desktops leave the pointer where the hand is. At first it is a mouse's. */
    void SetPointerObeys(bool obeys) { pointerObeys_ = obeys; }
    void Advance(int milliseconds) { now_ += milliseconds; }
    /** What panels leave of each monitor. The first one is the main one. */
    void SetMonitors(std::vector<NRect> workAreas) { workAreas_ = std::move(workAreas); }

    /** Alpha in the highest byte, then red, green and blue. */
    std::uint32_t GetPixel(NWindowId window, NPoint point) const;
    /** How often a window was painted. */
    int GetPictureCount() const { return pictureCount_; }
    /** The keys that the host was given. Below 0 is a release. */
    const std::vector<int>& GetHostKeys() const { return hostKeys_; }

    NWindowSystem::Description GetDescription() const override {
        return {"Window system in memory", "Keeps pictures of windows, which nobody sees."};
    }
    void Create(const DesktopWindow& window) override;
    void Destroy(NWindowId window) override;
    void Embed(const DesktopWindow& window) override;
    void Place(const DesktopWindow&) override {}
    void LimitSize(const DesktopWindow&) override {}
    void ResizeHost(const DesktopWindow&, NSize) override {}
    void Show(const DesktopWindow&) override {}
    void SetTitle(NWindowId window, const NString& title) override { surfaces_.at(window).title = title; }
    void SetShape(NWindowId, std::span<const NRect>) override {}
    void ShowPicture(NWindowId window, const NRect& area, const Picture& picture) override;
    NPoint GetOrigin(const DesktopWindow& window) override { return {window.place.left, window.place.top}; }

    void SetFocus(const DesktopWindow* window) override;
    void HandKeyToHost(const DesktopWindow& window, const NHostKey& key, bool isDown) override;

    PointerState GetPointer() override { return pointer_; }
    void MovePointer(NPoint point) override { MoveMouse(point); }
    bool CanMovePointer() override { return pointerObeys_; }
    CursorId MakeCursor(const Picture&, NPoint) override { return CursorId::None; }
    void DestroyCursor(CursorId) override {}
    void SetCursor(NWindowId, CursorId) override {}
    void AcceptFiles(const DesktopWindow&) override {}

    NRect GetWorkArea(const NPoint* point) override;
    NString GetTitleAt(NPoint point) override;

    void SetClipboard(const std::string& kind, std::string data) override;
    std::optional<std::string> GetClipboard(const std::string& kind) override;

    void ReadEvents() override {}
    std::int64_t Now() const override { return now_; }
    bool Sleep(const WakeUp& wakeUp, std::optional<std::int64_t> milliseconds) override;

private:
    struct Surface {
        NString title;
        NSize size = {};
        std::vector<std::uint32_t> pixels = {};
    };

    MouseReport ReportMouse();
    const DesktopWindow* FindAt(NPoint point);
    void ChangeButton(int button, bool isDown);
    void ChangeKey(int key, bool isDown, std::u16string_view text = {});

    std::vector<NRect> workAreas_ = {NRect::Of({1920, 1080})};
    std::map<NWindowId, Surface> surfaces_;
    std::vector<NWindowId> order_;  // the uppermost last
    PointerState pointer_;
    bool pointerObeys_ = true;
    int pictureCount_ = 0;
    std::vector<int> hostKeys_;
    std::string clipboardKind_;
    std::string clipboard_;
    std::int64_t now_ = 0;
    std::int64_t sleptMs_ = 0;  // without input
};
