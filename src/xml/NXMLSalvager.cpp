/*
 * Rebuilds a tree from damaged XML by parsing one tag at a time. Read cuts the markup at each '<'
 * and catches the errors of single pieces. Open and Close keep the path to the innermost element
 * in open_, with the root at its bottom. Damage sets isCut_, which makes ClosePreset remove the
 * open preset instead of keeping it.
 */
#include "xml/NXMLSalvager.h"

#include "core/NException.h"
#include "xml/NMLSource.h"
#include "xml/NXMLLimits.h"

static constexpr char presetName[] = "preset", folderName[] = "Directory";

void NXMLSalvager::Read(std::string_view markup) {
    int damages = 10'000;  // a file with more of them is no document
    while (damages > 0 && itemCount_ < NXMLLimits::mostItems) {
        markup.remove_prefix(std::min(markup.find('<'), markup.size()));
        if (markup.empty()) break;
        // "<a>x</a>" is cut into "<a>x" and "</a>". Behind the last '<', the piece is all that
        // remains.
        const std::string_view tagAndText = markup.substr(0, markup.find('<', 1));
        markup.remove_prefix(tagAndText.size());
        try {
            Parse(tagAndText);
        } catch (const NException&) {
            // The lost piece may have belonged to the open preset, which therefore no longer
            // counts as complete.
            isCut_ = true;
            --damages;
        }
    }
    // Removes a preset that is still open because the markup ended before its end tag.
    ReturnToFolder();
}

bool NXMLSalvager::OnElement(const NString& name, NAttributes& attributes, bool isClosing) {
    if (isClosing) {
        Close(name);
    } else {
        Open(name, attributes);
    }
    return false;
}

void NXMLSalvager::OnText(NString text) { open_.back()->AddText(std::move(text)); }

void NXMLSalvager::Open(const NString& name, NAttributes& attributes) {
    const bool belongsInFolder = name.EqualsNoCase(presetName) || name.EqualsNoCase(folderName);
    if (belongsInFolder) {
        // A preset or folder that starts inside a preset shows that the end tag of the outer one
        // is lost, so the outer one is removed.
        ReturnToFolder();
        isCut_ = false;
    }
    // The exchange has to come first, so that hasRoot_ is set by the first tag of whatever kind.
    // If that is already a preset or folder, the root's own tag is lost and the element becomes a
    // sub-item.
    const bool isRoot = !std::exchange(hasRoot_, true) && !belongsInFolder;
    if (open_.size() == NXMLLimits::mostLevels) return;
    NXMLItem& item = isRoot ? *open_.back() : open_.back()->AddSubItem(name);
    item.name = name;
    item.attributes = std::move(attributes);
    if (!isRoot) open_.push_back(&item);
    ++itemCount_;
}

void NXMLSalvager::Close(const NString& name) {
    if (name.EqualsNoCase(presetName)) return ClosePreset();
    if (name.EqualsNoCase(folderName)) ReturnToFolder();
    const auto isNamed = [&](const NXMLItem* item) { return item->IsNamed(name); };
    // Searches from the innermost element outwards and leaves out the root, which must stay open.
    const auto opened = std::find_if(open_.rbegin(), open_.rend() - 1, isNamed);
    if (opened == open_.rend() - 1) NMLSource::Fail("Invalid closing element name.");
    // Elements still open inside the closed one have lost their end tags. With a and b open, </a>
    // closes both and marks the preset as cut.
    isCut_ |= opened != open_.rbegin();
    open_.erase(opened.base() - 1, open_.end());
}

void NXMLSalvager::ClosePreset() {
    if (!isCut_ && open_.back()->IsNamed(presetName)) return open_.pop_back();
    ReturnToFolder();
    open_.back()->text = {};  // that of a preset whose start is lost
}

bool NXMLSalvager::IsInFolder() const { return open_.size() == 1 || open_.back()->IsNamed(folderName); }

void NXMLSalvager::ReturnToFolder() {
    while (!IsInFolder()) {
        open_.pop_back();
        // Erases the unfinished item once its folder is reached. With root, folder, preset and a
        // open, a and preset leave the path, then the folder loses its last sub-item, the preset.
        if (IsInFolder()) open_.back()->subItems.pop_back();
    }
}
