#include "gui/content/NSTML.h"

#include "core/NException.h"
#include "gui/content/NContentData.h"
#include "gui/content/NSTMLReader.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NTextLayout.h"
#include "streams/NEncoding.h"
#include "xml/NXMLEntities.h"

static constexpr NSize endless = {NSTMLItem::unlimited, NSTMLItem::unlimited};

std::shared_ptr<NSTML> NSTML::Read(const NString& markup, Options options) {
    auto text = std::make_shared<NSTML>();
    NGuard([&] { text->Add(markup, options); });
    return text;
}

NString NSTML::Escape(const NString& text) { return NFromUTF8(NXMLEntities::EncodeName(text)); }

void NSTML::Add(const NString& markup, Options options) { NSTMLReader(items_, options).Read(markup); }

NSTMLImage::Source NSTML::GetImage(int number) const {
    const auto found = images_.find(number);
    return found != images_.end() ? found->second : NSTMLImage::Source();
}

NSTMLContext NSTML::GetContext(const NContentData& content, NDrawer& drawer) const {
    const NColor color = content.ownTextColor.value_or(drawer.GetStdColor(content.textColor));
    return {*this, drawer, content.font.value_or(NStdFont::Normal), color.Faded(content.textOpacity)};
}

void NSTML::Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const {
    items_.Paint(GetContext(content, drawer), rectangle, false);
}

NSize NSTML::GetNaturalSize(const NContentData& content, NDrawer& drawer) const {
    return items_.Measure(GetContext(content, drawer), endless);
}

int NSTML::GetMinimalWidth(const NContentData& content, NDrawer& drawer) const {
    return items_.GetMinimalWidth(GetContext(content, drawer));
}

int NSTML::GetWidthForHeight(const NContentData& content, NDrawer& drawer, int height) const {
    const NSTMLContext context = GetContext(content, drawer);
    return NFindWidthForHeight(height, items_.GetMinimalWidth(context),
                               items_.Measure(context, endless).width, [&](int width) {
                                   return items_.Measure(context, {width, NSTMLItem::unlimited});
                               });
}

NSize NSTML::GetSizeForWidth(const NContentData& content, NDrawer& drawer, int width) const {
    return items_.Measure(GetContext(content, drawer), {width, NSTMLItem::unlimited});
}
