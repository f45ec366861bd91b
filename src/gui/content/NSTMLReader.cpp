#include "gui/content/NSTMLReader.h"

#include "core/NException.h"
#include "gui/content/NSTMLIndicator.h"
#include "gui/content/NSTMLLine.h"
#include "gui/content/NSTMLRectangle.h"
#include "streams/NEncoding.h"

// Each level of rows is measured again with the ones around it, and a set of tags can name others.
static constexpr int mostNestedRows = 8;
static constexpr int mostTagSets = 100;
static constexpr int mostRepeatedTags = 10000;

template <class Style> void NSTMLReader::Push(Style style) {
    GetStack<Style>().push_back(style);
    ShowStyle();
}

template <class Style> void NSTMLReader::End() {
    if (GetStack<Style>().empty()) return;
    GetStack<Style>().pop_back();
    ShowStyle();
}

template <int alignment> void NSTMLReader::BeginAligned(const NSTMLAttributes& attributes) {
    alignment_ = alignment;
    BeginParagraph(attributes);
}

template <class Object> void NSTMLReader::AddObject(const NSTMLAttributes& attributes) {
    if (container_) container_->Add(std::make_unique<Object>(attributes));
}

constexpr NSTMLReader::Element NSTMLReader::elements[] = {
    {"b", &NSTMLReader::Begin<NStdFont::Bold>, &NSTMLReader::End<NStdFont>},
    {"i", &NSTMLReader::Begin<NStdFont::Italic>, &NSTMLReader::End<NStdFont>},
    {"s", &NSTMLReader::Begin<NStdFont::Small>, &NSTMLReader::End<NStdFont>},
    {"l1", &NSTMLReader::Begin<NStdFont::Large1>, &NSTMLReader::End<NStdFont>},
    {"l2", &NSTMLReader::Begin<NStdFont::Large2>, &NSTMLReader::End<NStdFont>},
    {"l3", &NSTMLReader::Begin<NStdFont::Large3>, &NSTMLReader::End<NStdFont>},
    {"l4", &NSTMLReader::Begin<NStdFont::Large4>, &NSTMLReader::End<NStdFont>},
    {"normal", &NSTMLReader::Begin<NStdFont::Normal>, &NSTMLReader::End<NStdFont>},

    {"cd", &NSTMLReader::Begin<NStdColor::Text>, &NSTMLReader::End<NStdColor>},
    {"clight", &NSTMLReader::Begin<NStdColor::Light>, &NSTMLReader::End<NStdColor>},
    {"cdark", &NSTMLReader::Begin<NStdColor::Dark>, &NSTMLReader::End<NStdColor>},
    {"cred", &NSTMLReader::Begin<NStdColor::Red>, &NSTMLReader::End<NStdColor>},
    {"cgreen", &NSTMLReader::Begin<NStdColor::Green>, &NSTMLReader::End<NStdColor>},
    {"cblue", &NSTMLReader::Begin<NStdColor::Blue>, &NSTMLReader::End<NStdColor>},
    {"ci", &NSTMLReader::Begin<Inversion::On>, &NSTMLReader::End<Inversion>},
    {"alpha", &NSTMLReader::BeginAlpha, &NSTMLReader::End<Opacity>},

    {"p", &NSTMLReader::BeginParagraph, &NSTMLReader::EndParagraph},
    {"left", &NSTMLReader::BeginAligned<0>, &NSTMLReader::EndParagraph},
    {"center", &NSTMLReader::BeginAligned<NTextAlignment::Center>, &NSTMLReader::EndParagraph},
    {"right", &NSTMLReader::BeginAligned<NTextAlignment::Right>, &NSTMLReader::EndParagraph},
    {"justify", &NSTMLReader::BeginAligned<NTextAlignment::Justified>, &NSTMLReader::EndParagraph},

    {"tr", &NSTMLReader::BeginRow, &NSTMLReader::EndRow},
    {"td", &NSTMLReader::BeginCell, &NSTMLReader::EndCell},
    {"li", &NSTMLReader::BeginListItem, &NSTMLReader::EndRow},

    {"img", &NSTMLReader::AddImage, &NSTMLReader::Ignore},
    {"hline", &NSTMLReader::AddLine, &NSTMLReader::Ignore},
    {"rectangle", &NSTMLReader::AddObject<NSTMLRectangle>, &NSTMLReader::Ignore},
    {"indicator", &NSTMLReader::AddObject<NSTMLIndicator>, &NSTMLReader::Ignore},
};

void NSTMLReader::Read(const NString& markup) { Parse(NToUTF8(markup)); }

bool NSTMLReader::OnElement(const NString& name, NAttributes& attributes, bool isClosing) {
    if (name.EqualsNoCase("tagset")) {
        if (!isClosing) BeginTagSet(NSTMLAttributes(attributes));
        isInTagSet_ = !isClosing;
    } else if (isInTagSet_) {
        tagSets_.back().tags.push_back({name, attributes, isClosing});
    } else {
        CarryOut({name, attributes, isClosing});
    }
    return false;
}

void NSTMLReader::OnText(NString text) {
    if (!container_) return;
    if (!paragraph_ || paragraph_->IsEmpty()) text.TrimLeft();
    if (text.IsEmpty()) return;
    const bool isAfterText = paragraph_ && !paragraph_->runs.back().object;
    NSTMLParagraph::Run& run = isAfterText ? paragraph_->runs.back() : AddRun();
    run.text += text;
}

void NSTMLReader::BeginTagSet(const NSTMLAttributes& attributes) {
    if (tagSets_.size() >= mostTagSets)
        throw NException(NFormatText("A rich text has {0} sets of tags at most.", mostTagSets));
    const NString* name = attributes.Find("name");
    tagSets_.push_back({name ? *name : NString()});
}

void NSTMLReader::CarryOut(const Tag& tag) {
    std::vector<Tag> waiting = {tag};  // the next one is the last
    while (!waiting.empty()) {
        const Tag next = std::move(waiting.back());
        waiting.pop_back();
        if (CarryOutElement(next)) continue;
        std::ranges::move(ReadTagSets(next), std::back_inserter(waiting));
    }
}

bool NSTMLReader::CarryOutElement(const Tag& tag) {
    const auto isNamed = [&tag](const Element& element) { return tag.name.EqualsNoCase(element.name); };
    const Element* element = std::ranges::find_if(elements, isNamed);
    if (element == std::end(elements)) return false;
    if (tag.isClosing)
        (this->*element->end)();
    else
        (this->*element->begin)(NSTMLAttributes(tag.attributes));
    return true;
}

/** What the sets of this name stand for, from the last tag to the first. */
std::vector<NSTMLReader::Tag> NSTMLReader::ReadTagSets(const Tag& tag) {
    std::vector<Tag> found;
    for (const TagSet& set : tagSets_) {
        if (!set.name.EqualsNoCase(tag.name)) continue;
        for (const Tag& member : set.tags) {
            if (!tag.isClosing) found.push_back(member);
            if (tag.isClosing && !member.isClosing) found.push_back({.name = member.name, .isClosing = true});
        }
    }
    repeatedTags_ += found.size();
    if (repeatedTags_ > mostRepeatedTags)
        throw NException(NFormatText("The sets of a rich text repeat {0} tags at most.", mostRepeatedTags));
    if (!tag.isClosing) std::ranges::reverse(found);
    return found;
}

void NSTMLReader::BeginAlpha(const NSTMLAttributes& attributes) {
    std::uint8_t alpha = 255;
    attributes.Read("value", alpha);
    Push(Opacity{alpha});
}

template <class Style> std::optional<Style> NSTMLReader::GetLast() {
    const std::vector<Style>& stack = GetStack<Style>();
    return stack.empty() ? std::nullopt : std::optional(stack.back());
}

void NSTMLReader::ShowStyle() {
    if (container_) AddRun();
}

/** Text with the current style goes there. */
NSTMLParagraph::Run& NSTMLReader::AddRun() {
    if (!paragraph_) AddParagraph();
    std::vector<NSTMLParagraph::Run>& runs = paragraph_->runs;
    if (runs.empty() || !runs.back().IsEmpty()) runs.emplace_back();
    const Opacity opacity = GetLast<Opacity>().value_or(Opacity{255});
    runs.back().style = {GetLast<NStdFont>(), GetLast<NStdColor>(), static_cast<std::uint8_t>(opacity),
                         GetLast<Inversion>().has_value()};
    return runs.back();
}

void NSTMLReader::BeginParagraph(const NSTMLAttributes& attributes) {
    if (!container_) return;
    NSTMLParagraph& paragraph = AddParagraph();
    attributes.Read("singleline", paragraph.isSingleLine);
    paragraph.frame.ReadFill(attributes);
}

NSTMLParagraph& NSTMLReader::AddParagraph() {
    paragraph_ = &container_->Add(std::make_unique<NSTMLParagraph>(), options_.paragraphGap);
    paragraph_->alignment = alignment_;
    paragraph_->isSingleLine = options_.isSingleLine;
    AddRun();
    return *paragraph_;
}

void NSTMLReader::AddImage(const NSTMLAttributes& attributes) {
    if (container_) AddRun().object = std::make_unique<NSTMLImage>(attributes);
}

void NSTMLReader::AddLine(const NSTMLAttributes& attributes) {
    AddObject<NSTMLLine>(attributes);
    EndParagraph();
}

void NSTMLReader::BeginRow(const NSTMLAttributes& attributes) {
    if (container_) AddRow(std::make_unique<NSTMLTableRow>(attributes), options_.paragraphGap);
}

void NSTMLReader::BeginCell(const NSTMLAttributes& attributes) {
    if (!rows_.empty()) AddCell(std::make_unique<NSTMLTableCell>(attributes));
}

void NSTMLReader::EndCell() {
    if (!rows_.empty()) MoveTo(nullptr);
}

void NSTMLReader::EndRow() {
    if (rows_.empty()) return;
    rows_.pop_back();
    MoveTo(rows_.empty() ? &items_ : rows_.back()->GetLastCell());
}

/** A bullet beside the first line of a text. */
void NSTMLReader::BeginListItem(const NSTMLAttributes& attributes) {
    if (!container_) return;
    int size = 2;
    attributes.Read("size", size);
    AddRow(std::make_unique<NSTMLTableRow>(), 0);

    auto bullet = std::make_unique<NSTMLTableCell>();
    bullet->isAutosize = true;
    AddCell(std::move(bullet));
    AddRun().text = NString(NSTMLParagraph::strut);
    AddRun().object = std::make_unique<NSTMLImage>(size == 1   ? NStdIcon::Bullet1
                                                   : size == 2 ? NStdIcon::Bullet2
                                                               : NStdIcon::Bullet3);
    AddCell(std::make_unique<NSTMLTableCell>());
}

void NSTMLReader::AddRow(std::unique_ptr<NSTMLTableRow> row, int gapAbove) {
    if (rows_.size() >= mostNestedRows)
        throw NException(
            NFormatText("A rich text has {0} tables within each other at most.", mostNestedRows));
    rows_.push_back(&container_->Add(std::move(row), gapAbove));
    MoveTo(nullptr);
}

void NSTMLReader::AddCell(std::unique_ptr<NSTMLTableCell> cell) {
    MoveTo(&rows_.back()->Add(std::move(cell)));
}

void NSTMLReader::MoveTo(NSTMLContainer* container) {
    container_ = container;
    paragraph_ = nullptr;
}
