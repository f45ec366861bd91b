#include "gui/style/NStyleElements.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/style/NBaseStyle.h"

void NStyleCaption::Load(const NXMLItem& item, const NBaseStyle& style) {
    *this = {};
    images.Load(item, style);
    NLoadAttribute(item, "captiontextcolor", textColor);
    if (const NString mode = item.GetAttribute("captiontextop"); !mode.IsEmpty())
        textMode = NEnumFromString<NColorOp>(mode);
    NLoadAttribute(item, "captionfont", font);
    style.LoadHeight(item, "captiontextoffset", textOffset);
    NLoadAttribute(item, "centertext", centersText);

    item.GetRequiredAttribute("captionheight");
    style.LoadHeight(item, "captionheight", height);
    imageHeight = height;
    style.LoadHeight(item, "captionimageheight", imageHeight);
    style.LoadHeight(item, "topborder", spaceBelow);
    NLoadAttribute(item, "backgroundundercaption", isBackgroundBelow);
    style.LoadWidth(item, "contentleftborder", panelBorder.left);
    style.LoadHeight(item, "contenttopborder", panelBorder.top);
    style.LoadWidth(item, "contentrightborder", panelBorder.right);
    style.LoadHeight(item, "contentbottomborder", panelBorder.bottom);
}

void NStyleFrameElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    image.Load(item.GetRequiredSubItem("image"), style);
    for (const NCaptionType type : {NCaptionType::Small, NCaptionType::Normal, NCaptionType::Large})
        captions[type].Load(item.GetRequiredSubItem(ToString(type) + "caption"), style);
}

void NStyleButtonElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    image.Load(item.GetRequiredSubItem("image"), style);
    pressedOffset = {};
    style.LoadWidth(item, "contentmovex", pressedOffset.x);
    style.LoadHeight(item, "contentmovey", pressedOffset.y);
}

void NStyleCheckElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    image.Load(item.GetRequiredSubItem("image"), style);
    for (const NCheckBoxState state : {NCheckBoxState::Off, NCheckBoxState::On, NCheckBoxState::Grayed})
        boxes[state].Load(item.GetRequiredSubItem(ToString(state)), style);
}

void NStyleSliderElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    *this = {};
    image.Load(item.GetRequiredSubItem("image"), style);
    selector.Load(item.GetRequiredSubItem("selector"), style);
    NLoadAttribute(item, "selectoroverlay", isImageUnderSelector);
    style.LoadWidth(item, "bordersize", selectorBorder);

    bool hasValueButton = false;
    NLoadAttribute(item, "enablevaluebutton", hasValueButton);
    if (!hasValueButton) return;
    const NXMLItem& button = item.GetRequiredSubItem("valuebutton");
    valueButton.Load(button, style);
    const int roomForNumber = style.ScaleForText(NBaseStyle::ReadLength(button, "minw").value_or(0));
    valueButtonWidth = std::max(valueButton.GetNormal().GetNaturalSize().width, roomForNumber);
}

void NStyleRotaryElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    *this = {};
    const auto loadAny = [&](const NString& name, NStyleBitmaps& bitmaps) {
        if (const NXMLItem* part = item.FindSubItem(name)) bitmaps.Load(*part, style);
    };
    loadAny("image", image);
    loadAny("selector", selector);
    loadAny("valuebutton", valueButton);
    NLoadAttribute(item, "baseangle", baseAngle);
    NLoadAttribute(item, "selectorratio", selectorRatio);
}

void NStyleScrollBarElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    image.Load(item.GetRequiredSubItem("image"), style);
    locator.Load(item.GetRequiredSubItem("locator"), style);
    item.GetRequiredAttribute("arrowsize");
    style.LoadLength(item, "arrowsize", arrowSize);
}

void NStyleItemBarElement::Load(const NXMLItem& bar, const NBaseStyle& style) {
    image.Load(bar.GetRequiredSubItem("image"), style);
    item.Load(bar.GetRequiredSubItem("item"), style);
    selectedItem.Load(bar.GetRequiredSubItem("selecteditem"), style);
}

void NStyleItemCheckBox::Load(const NXMLItem& item, const NBaseStyle& style) {
    boxes.Fill([&](NCheckBoxState state) {
        return style.LoadPicture(item.GetRequiredAttribute("icon" + ToString(state)));
    });
    alpha = 255;
    NLoadAttribute(item, "alpha", alpha);
}

void NStyleListElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    selector.Load(item.GetRequiredSubItem("selector"), style);
    selectedItem.Load(item.GetRequiredSubItem("selecteditem"), style);
}

void NStyleTreeLines::Load(const NXMLItem& item, const NBaseStyle& style) {
    *this = {};
    NLoadAttribute(item, "linecolor", lineColor);
    NLoadAttribute(item, "fillcolor", fillColor);
    crossOffset = style.Scale(crossOffset);
    style.LoadLength(item, "parentcrossoffset", crossOffset);
}

void NStyleSplitterElement::Load(const NXMLItem& item, const NBaseStyle& style) {
    vertical.Load(item.GetRequiredSubItem("vimage"), style);
    horizontal.Load(item.GetRequiredSubItem("himage"), style);
}
