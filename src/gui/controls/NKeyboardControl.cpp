#include "gui/controls/NKeyboardControl.h"

#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NContainer.h"
#include "gui/controls/NEdit.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NSpacer.h"
#include "gui/core/NWindows.h"

/** A button that knows what it types: a character, or an NKey. */
class Key : public NButton {
public:
    Key(NControl& parent, NString name, NContentDataRef content, int typed)
        : NButton(parent, std::move(name), std::move(content)), code(typed) {
        isTabStop = false;
    }

    const int code;
};

NKeyboardControl::NKeyboardControl(NControl& parent, NString name, NEdit& edit)
    : NControl(parent, std::move(name)), edit_(edit) {
    static constexpr Row letters[] = {{"QWERTYUIOP"}, {"ASDFGHJKL", 10, 10}, {"ZXCVBNM", 20, 30}};
    static constexpr Row digits[] = {{"789"}, {"456"}, {"123"}, {".0-"}};
    static constexpr Row symbols[] = {{"+-/*="}, {".,!?:"}, {"`@#$%"}, {"<>()~"}};

    isTabStop = false;
    SetControlType(NControlType::Empty);
    AddLayout<NLayoutHorizontal>();
    const int keys = edit.filter->keys;
    const bool hasLetters = keys & (NCharFilter::Letters | NCharFilter::HexLetters);
    if (hasLetters) {
        AddModes();
        NControl& block = AddBlock("Letters", 10);
        AddRows(block, letters);
        AddSpaceBar(block);
        AddGap();
    }
    if (keys & NCharFilter::Digits) {
        NControl& block = AddBlock("Numbers", 3);
        AddRows(block, digits);
        if (!hasLetters) block.minimalClientSize.width = 150;
    }
    AddGap();
    AddEditingKeys();
    if (!(keys & NCharFilter::Others)) return;
    AddGap();
    AddRows(AddBlock("SpecChar", 0), symbols);
}

NControl& NKeyboardControl::AddBlock(NString name, int ratio) {
    auto& block = Add<NContainer>(std::move(name));
    block.placement.ratio.width = ratio;
    block.AddLayout<NLayoutVertical>();
    GetLayouts()[0]->AddControl(block);
    return block;
}

void NKeyboardControl::AddGap() { GetLayouts()[0]->AddControl(Add<NSpacer>("spacer", NSize{8, 8})); }

/** Which letters are capitals. The boxes stand below empty space. */
void NKeyboardControl::AddModes() {
    NControl& block = AddBlock("SpecKeys1", 0);
    NLayout& layout = *block.GetLayouts()[0];
    layout.AddControl(block.Add<NContainer>("Filler"));
    const auto add = [&](NString name, const NString& caption) {
        auto& box = block.Add<NCheckBox>(std::move(name), NTranslate(caption));
        box.isTabStop = false;
        layout.AddControl(box);
        modes_.Add(box);
        return &box;
    };
    NCheckBox* const automatic = add("AutoCapsLock", " Auto Caps ");
    automatic->SetState(NCheckBoxState::On);
    automaticCapitals_ = automatic;
    onlyCapitals_ = add("CapsLock", " Caps Lock ");
    add("NoCapsLock", " Disabled ");
}

void NKeyboardControl::AddRows(NControl& block, std::span<const Row> rows) {
    for (const auto& [keys, leftIndent, rightIndent] : rows) {
        auto& row = block.Add<NContainer>(keys);
        row.AddLayout<NLayoutOccupyBorder>(leftIndent, 0, rightIndent, 0);
        auto& layout = row.AddLayout<NLayoutHorizontal>();
        block.GetLayouts()[0]->AddControl(row);
        for (const char16_t character : keys) {
            const NString caption(character);
            auto& key = row.Add<Key>(caption, caption, character);
            key.SetStdFont(NStdFont::Large1);
            key.SetEnabled(edit_.filter->accepts(character));
            key.OnClick.Connect<&NKeyboardControl::TypeCharacter>(this);
            layout.AddControl(key);
        }
    }
}

void NKeyboardControl::AddSpaceBar(NControl& block) {
    auto& row = block.Add<NContainer>("SpacebarContainer");
    row.AddLayout<NLayoutOccupyBorder>(30, 0, 40, 0);
    auto& bar = row.Add<Key>("Spacebar", "", NKey::Space);
    bar.OnClick.Connect<&NKeyboardControl::TypeCharacter>(this);
    row.SetClientControl(&bar);
    block.GetLayouts()[0]->AddControl(row);
}

void NKeyboardControl::AddEditingKeys() {
    struct EditingKey {
        NString name;
        NString caption;
        int key;
        std::optional<NEmbeddedMask> picture = {};
        bool isForLines = false;
    };
    static constexpr EditingKey editingKeys[] = {
        {"BackSpace", "Backspace", NKey::Backspace, NEmbeddedMask::Backspace},
        {"Delete", "Delete", NKey::Delete},
        {"Tab", "Tab", NKey::Tab, {}, true},
        {"Enter", "Enter", NKey::Enter, NEmbeddedMask::Enter, true},
    };
    NControl& block = AddBlock("SpecKeys2", 0);
    for (const auto& [name, caption, code, picture, isForLines] : editingKeys) {
        if (isForLines && !edit_.IsMultiline()) continue;
        NContentData content = {.text = NTranslate(caption)};
        if (picture) content.image = *picture;
        auto& key = block.Add<Key>(name, std::move(content), code);
        key.OnClick.Connect<&NKeyboardControl::PressEditingKey>(this);
        block.GetLayouts()[0]->AddControl(key);
    }
}

void NKeyboardControl::TypeCharacter(const NOnClickParams& click) {
    auto character = static_cast<char16_t>(static_cast<Key*>(click.source)->code);
    const bool isCapital = character >= u'A' && character <= u'Z';
    if (isCapital && !TypesCapitals()) character += u'a' - u'A';
    Send({.type = NSystemEvent::Character, .character = character});
}

void NKeyboardControl::PressEditingKey(const NOnClickParams& click) {
    const int key = static_cast<Key*>(click.source)->code;
    const std::uint8_t held = key == NKey::Tab ? NInputState::Control : 0;  // otherwise it moves the focus
    Send({.type = NSystemEvent::KeyDown, .inputState = held, .key = key});
    Send({.type = NSystemEvent::KeyUp, .inputState = held, .key = key});
}

/** Whether a sentence begins at a place in a text. */
static bool BeginsSentence(const NString& text, int place) {
    while (--place >= 0) {
        const char16_t character = text[place];
        if (character == u'.' || character == u'!' || character == u'?') return true;
        if (NCharFilter::AlphaStrictFilter.accepts(NFoldAccents(character))) return false;
    }
    return true;
}

bool NKeyboardControl::TypesCapitals() const {
    if (modes_.GetChecked() != automaticCapitals_) return modes_.GetChecked() == onlyCapitals_;
    return BeginsSentence(edit_.GetText(), edit_.GetSelection().first);
}

void NKeyboardControl::Send(NSystemEvent event) {
    event.position = GetMousePosition();
    event.inputState |= NWindows::Get().GetWindowSystem().GetInputState();
    edit_.DispatchEvent(event);
}
