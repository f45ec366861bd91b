#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>

#include "core/NList.h"
#include "core/NObject.h"
#include "gui/draw/NStdCursor.h"
#include "platform/NWindowSystem.h"

class NControl;
class NControlValue;
class NPresetButtons;
class NStyle;
class NValue;
class NWindow;
class NXMLItem;
struct NControlPresets;
struct NOnClickParams;

/** What all windows share. It is made on the GUI thread, before the first one. */
class NWindows : public NObject {
public:
    /** The style is ready for use. `dataFolder` is where windows keep their state files. */
    NWindows(std::unique_ptr<NStyle> style, NString dataFolder);
    ~NWindows() override;

    static NWindows& Get() { return *instance_; }
    /** Uses those of another module of ours, which stay its own. */
    static void Share(NWindows* windows) { instance_ = windows; }
    /** False before the first editor. For other threads, too. */
    static bool Exist() { return instance_ != nullptr; }

    /** The style of all windows that have none of their own. */
    NStyle& GetStyle() const { return *style_; }
    /** Lays out all windows with a style that has changed. */
    void UpdateWindowsOfStyle(const NStyle& style);

    NWindowSystem& GetWindowSystem() { return windowSystem_; }
    const NString& GetDataFolder() const { return dataFolder_; }
    const NList<NWindow*>& GetWindows() const { return windows_; }
    /** Null when there is none of that number. */
    NWindow* Find(NWindowId id) const;
    /** The window with the focus, or null. */
    NWindow* GetForegroundWindow() const;

    /** Shows the same cursor over all controls, as during long work. */
    void ForceCursor(std::optional<NStdCursor> cursor);
    std::optional<NStdCursor> GetForcedCursor() const { return forcedCursor_; }
    /** Something has moved under the mouse. */
    void UpdateForegroundCursor();

    /** For fingers and pens. They tell a place, so HoldPointer does nothing, and seldom hit it twice. */
    void SetTabletMode(bool isOn);
    bool IsTabletMode() const { return isTabletMode_; }

    /** Clicks soon after a window was hidden were meant for it. */
    void DropClicksForNow();
    bool DropsClicks() const;

    /** Lets windows hear of the mouse and the keys, as they do at first. The cursor always follows. */
    void SetEventProcessing(bool mouse, bool keys) {
        processesMouse_ = mouse;
        processesKeys_ = keys;
    }

    // What opens over controls. It is made of them, so it is put in from above.
    /** Makes the controls inside one that a definition describes. */
    std::function<void(NControl& parent, const NXMLItem& item)> loadChildren;
    /** What definitions may use besides the toolkit's own; null where the name means nothing. */
    std::function<NControl*(NControl& parent, const NString& element)> makeControl;
    std::function<std::unique_ptr<NValue>(const NString& type)> makeValue;
    /** For F1. */
    std::function<void(NControl& control)> showHelp;
    /** For a click on the help button of its caption. */
    std::function<void(NControl& control, const NOnClickParams& click, bool isRightClick)> onHelpButton;
    /** For one of its values: the typed text goes to NControlValue::SetText. */
    std::function<void(NControlValue& control, NValue& value)> showValueEntry;
    /** For what a control could not do. */
    std::function<void(NControl& control, const NString& message)> showError;
    /** True when the user says yes. */
    std::function<bool(NControl& control, const NString& question)> askQuestion;
    /** Adds buttons to its caption, for what users keep as presets. They live as long as the control. */
    std::function<NPresetButtons*(NControl& control, NControlPresets presets)> addPresetButtons;

private:
    friend class NWindow;
    void Add(NWindow& window) { windows_.Add(&window); }
    void Remove(NWindow& window) { windows_.Remove(&window); }

    static inline std::atomic<NWindows*> instance_ = nullptr;

    NString dataFolder_;
    std::unique_ptr<NStyle> style_;
    NWindowSystem windowSystem_;
    NList<NWindow*> windows_;
    std::optional<NStdCursor> forcedCursor_;
    std::int64_t dropsClicksUntilMs_ = 0;
    bool isTabletMode_ = false;
    bool processesMouse_ = true;
    bool processesKeys_ = true;
};
