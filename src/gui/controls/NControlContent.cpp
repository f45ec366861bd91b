#include "gui/controls/NControlContent.h"

#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"

NControlContent::NControlContent(NControl& parent, NString name, NContentDataRef content)
    : NControl(parent, std::move(name)), content_(std::move(content)) {}

void NControlContent::SetContent(NContentDataRef content) {
    AssignContent(std::move(content));
    Invalidate();
}

void NControlContent::AssignContent(NContentDataRef content) { content_ = Aligned(std::move(content)); }

NContentDataRef NControlContent::GetContent() const { return content_; }

void NControlContent::AlignContents(NAlignment alignment) {
    alignment_ = alignment;
    AssignContent(content_);
}

NContentDataRef NControlContent::Aligned(NContentDataRef content) const {
    if (alignment_) content.Edit([this](NContentData& data) { data.alignment = *alignment_; });
    return content;
}

void NControlContent::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    content_.Edit([&item](NContentData& data) { data.LoadFromXML(item); });
}

NSize NControlContent::GetContentSize() {
    NDrawer drawer = GetMeasuringDrawer();
    const NContentDataRef content = GetContent();
    if (isPlastic) return {content->CalcMinimalWidth(drawer), content->CalcNaturalHeight(drawer)};
    return content->CalcSizeWithBorders(drawer);
}

int NControlContent::ComputePlasticSize(NAxis axis, int extent) {
    NDrawer drawer = GetMeasuringDrawer();
    const NContentDataRef content = GetContent();
    return axis == NAxis::X ? content->CalcSizeAtWidth(drawer, extent).height
                            : content->CalcWidthAtHeight(drawer, extent);
}

void NControlContent::PaintContent(NDrawer& drawer) {
    GetContent()->Draw(drawer, GetStyle().OffsetPressedContent(*this, GetClientRectangle()));
}
