#pragma once

#include "gui/controls/NControlContent.h"
#include "gui/core/NCheckBoxState.h"

class NCheckBoxGroup;

/** Is switched with a click or Enter, and tells so with OnNotify. Grayed is a kind of on. */
class NCheckBox : public NControlContent {
public:
    /** The state can be a variable that outlives the box. */
    explicit NCheckBox(NControl& parent, NString name = {}, NContentDataRef content = "",
                       NValueStorage<bool> isOn = {});
    NCheckBox(NControl& parent, NString name, NContentDataRef content, NCheckBoxState* state);

    bool isThreeState = false;                          // clicks reach grayed, too
    NCheckBoxState defaultState = NCheckBoxState::Off;  // where a state file has none

    /** Drawn instead of the style's box, for each state. */
    struct Image {
        const NBitmap* bitmap = nullptr;
        std::uint8_t alpha = 255;
    };
    Image images[3];

    NCheckBoxState GetState() const;
    bool IsOn() const { return GetState() != NCheckBoxState::Off; }
    void SetState(NCheckBoxState state);
    void BindState(NValueStorage<bool> isOn);
    void BindState(NCheckBoxState* state);
    /** One of a group switches the others off. */
    bool IsInGroup() const { return group_ != nullptr; }
    /** What a click does. */
    void Toggle();

    NSize GetContentSize() override;
    int ComputePlasticSize(NAxis axis, int extent) override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    bool ProcessEvent(const NSystemEvent& event) override;
    /** The content begins beside the box. */
    void AdjustFrame(NRect& frame, NRect& client) override;

private:
    friend class NCheckBoxGroup;

    void StoreState(NCheckBoxState state);
    int GetBoxSize() const;

    NValueStorage<NCheckBoxState> state_;
    std::optional<NValueStorage<bool>> isOn_;  // says whether it is on, and the state whether it is grayed
    NCheckBoxGroup* group_ = nullptr;
};

/** Has a title, and below it a line that explains what it does. Both are rich text. */
class NCheckBoxWithInfo : public NCheckBox {
public:
    NCheckBoxWithInfo(NControl& parent, NString name, const NString& title, const NString& info,
                      NValueStorage<bool> isOn = {});
};

/** Lets one check box be on at a time. It has to live as long as they are used. */
class NCheckBoxGroup {
public:
    /** Switches it off when another one is on. */
    void Add(NCheckBox& box);
    /** The one that is on, or null. */
    NCheckBox* GetChecked() const;

private:
    friend class NCheckBox;

    void Check(NCheckBox& box);

    std::vector<NCheckBox*> boxes_;
};
