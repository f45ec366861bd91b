#include "gui/content/NLoadAttribute.h"
#include "gui/draw/NTGAReader.h"
#include "gui/style/NBaseStyle.h"
#include "module/ModuleEntry.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"

const NResourcePackage& NBaseStyle::GetResources() const {
    if (!resources_) throw NException("Style resources have not been loaded.");
    return *resources_;
}

NXMLItem& NBaseStyle::GetDefinition() {
    GetResources();
    return resources_->definition;
}

void NBaseStyle::LoadResources(NStream& package) {
    NResourcePackage loaded;
    loaded.Load(package);
    resources_ = std::move(loaded);
}

void NBaseStyle::SaveResources(NStream& package) const { GetResources().Save(package); }

/** What a plug-in comes with: a resource of its module, or a file beside that or in the current folder. */
void NBaseStyle::FindAndLoadResources() {
    const NModuleHold module = NEnsureModule();
    const NPackageEntry* resource = module ? module->Resources().FindOrNull("nstyle") : nullptr;
    const auto loadResource = [&] {
        NMemoryStream package = resource->Open();
        LoadResources(package);
        return true;
    };
    if (resource && NGuard(false, loadResource)) return;

    const NString folder = module ? NFile::ExtractDirectory(module->Path()) : NString();
    for (const NString& place : {folder, NFile::GetCurrentDirectory()}) {
        const NString path = NFile::CombinePath(place, "nstyle.nrf");
        if (!NFile::Exists(path)) continue;
        NStdFileStream package(path);
        return LoadResources(package);
    }
    throw NException("No style definition has been found.");
}

void NBaseStyle::Initialize() {
    if (!resources_) FindAndLoadResources();
    LoadScale();
    LoadControlSizes();
    LoadMetrics();
    LoadImages();
    LoadFonts();
    cursors_.Fill([this](NStdCursor cursor) { return LoadCursor("cursor" + ToString(cursor)); });
    LoadMainColors();
    LoadColors();
    LoadContentRendering();
}

void NBaseStyle::LoadScale() {
    const auto getFactor = [this](const NString& name) {
        const double factor = GetDefinition().GetAttribute(name, "1").ToDouble();
        return factor > 0 && factor <= 10 ? factor : 1;
    };
    resizeX_ = getFactor("ResizeX");
    resizeY_ = getFactor("ResizeY");

    pictureScale_ = 100;
    for (const NString& scale : GetDefinition().GetAttribute("scales").Split(u' ')) {
        const auto percent = static_cast<int>(scale.ToInteger());
        if (percent <= 100 * std::min(resizeX_, resizeY_)) pictureScale_ = std::max(pictureScale_, percent);
    }
}

NSize NBaseStyle::ScalePictureSize(NSize size) const {
    const auto scale = [this](int length, double factor) {
        return static_cast<int>(length * (factor * 100 / pictureScale_));
    };
    return {scale(size.width, resizeX_), scale(size.height, resizeY_)};
}

void NBaseStyle::LoadLength(const NXMLItem& item, const NString& attribute, int& length) const {
    if (NLoadAttribute(item, attribute, length)) length = ScaleWithPictures(length);
}

void NBaseStyle::LoadControlSizes() {
    const auto readSize = [](const NXMLItem& item, const NString& name, NSize size) {
        NLoadAttribute(item, name + "x", size.width);
        NLoadAttribute(item, name + "y", size.height);
        return size;
    };
    const NXMLItem& defaults = GetDefinition().GetRequiredSubItem("defaultcontrolsizes");
    const NXMLItem& minimums = GetDefinition().GetRequiredSubItem("minimalcontrolsizes");
    const NSize generalDefault = readSize(defaults, {}, {12, 12});
    const NSize generalMinimum = readSize(minimums, {}, {12, 12});

    for (auto index = static_cast<int>(NControlType::Panel); index <= static_cast<int>(NControlType::MenuBar);
         ++index) {
        const auto type = static_cast<NControlType>(index);
        const NSize least = readSize(minimums, ToString(type), generalDefault);
        const NSize usual = readSize(defaults, ToString(type), generalMinimum | least);
        minimalControlSizes_[type] = {ScaleWithPictures(least.width), ScaleWithPictures(least.height)};
        defaultControlSizes_[type] = {ScaleX(usual.width), ScaleY(usual.height)};
    }
}

void NBaseStyle::LoadMetrics() {
    metrics_.Fill([this](NStdMetric metric) {
        int value = 0;
        NLoadAttribute(GetDefinition(), ToString(metric), value);
        return ScaleMetric(metric, value);
    });
    const NSize box(metrics_[NStdMetric::CheckBoxIconSize], 0);
    for (auto* sizes : {&defaultControlSizes_, &minimalControlSizes_})
        (*sizes)[NControlType::CheckBox] = (*sizes)[NControlType::CheckBox] | box;
}

int NBaseStyle::ScaleMetric(NStdMetric metric, int value) const {
    switch (metric) {
        case NStdMetric::VSplitterSize:
        case NStdMetric::ContentSpaceX:
        case NStdMetric::ContentBorderX:
        case NStdMetric::WindowBorderSizeX:
        case NStdMetric::MaxStdIconSizeX:
        case NStdMetric::MaxStdBitmapSizeX:
            return ScaleX(value);
        case NStdMetric::HSplitterSize:
        case NStdMetric::DefaultListBoxItemHeight:
        case NStdMetric::DefaultTreeItemHeight:
        case NStdMetric::MaxStdIconSizeY:
        case NStdMetric::MaxStdBitmapSizeY:
            return ScaleY(value);
        case NStdMetric::AlphaEnabled:
        case NStdMetric::AlphaDisabled:
            return value;
        default:
            return ScaleWithPictures(value);
    }
}

NBitmap NBaseStyle::LoadPicture(const NString& id) const {
    const NPackageEntry* entry = GetResources().FindOrNull(id + "@" + NString::FromInteger(pictureScale_));
    if (!entry) entry = GetResources().FindOrNull(id);
    if (!entry) return NBitmap({1, 1});
    NMemoryStream picture = entry->Open();
    return NTGAReader::Read(picture);
}

void NBaseStyle::LoadImages() {
    const auto isOn = [this](const NString& flag) {
        return GetDefinition().GetAttribute(flag).ToInteger() != 0;
    };
    const bool areIconsInverted = isOn("inverticons");
    const bool areBitmapsInverted = isOn("invertbitmaps");
    icons_.Fill([&](NStdIcon icon) { return LoadImage("icon" + ToString(icon), areIconsInverted); });
    bitmaps_.Fill(
        [&](NStdBitmap bitmap) { return LoadImage("bitmap" + ToString(bitmap), areBitmapsInverted); });
}

/** An image keeps its size unless the GUI is smaller or much larger. */
NBitmap NBaseStyle::LoadImage(const NString& id, bool isInverted) const {
    NBitmap image = LoadPicture(id);
    const double scale = pictureScale_ / 100.0;
    const bool fits = std::min(resizeX_, resizeY_) >= scale && std::max(resizeX_, resizeY_) < 1.5 * scale;
    if (!fits) image.Resize(ScalePictureSize(image.GetSize()) | NSize(1, 1));
    if (isInverted) std::ranges::transform(image.GetPixels(), image.GetPixels().begin(), &NColor::Inverted);
    return image;
}

void NBaseStyle::LoadFonts() {
    const NXMLItem& fonts = GetDefinition().GetRequiredSubItem("fonts");
    fonts_.Fill([&](NStdFont font) {
        const bool isMissing = font == NStdFont::Large4 && !fonts.FindSubItem("large4");
        return isMissing ? LoadFont(fonts.GetRequiredSubItem("large3"), 3)
                         : LoadFont(fonts.GetRequiredSubItem(ToString(font)), 1);
    });
}

/** The nearest smaller size where the font lacks the one that is asked for. */
static NFont Sized(NFont font, double height, double width) {
    const auto setSize = [&] {
        font.SetSize(height, width);
        return true;
    };
    while (height >= 1 && !NGuard(false, setSize)) height *= 0.9;
    return font;
}

/** The first face that is installed, or else the font file in the package. */
NFont NBaseStyle::LoadFont(const NXMLItem& item, double factor) const {
    NFont font;
    NLoadAttribute(item, "spacebetweenchars", font.spaceBetweenChars);

    const FontShape shape = LoadFontShape(item, {.height = 12}, factor);
    for (const NXMLItem& face : item.SubItems("face")) {
        const auto [height, width, isBold, isItalic] = LoadFontShape(face, shape, factor);
        const auto open = [&] {
            font.OpenSystemFont(face.GetRequiredAttribute("name"), isBold, isItalic, true);
            return true;
        };
        if (NGuard(false, open)) return Sized(std::move(font), height, width);
    }
    const NPackageEntry& file = GetResources().Find(item.GetRequiredAttribute("id"));
    font.LoadFromMemory(file.GetMemoryStream().GetSharedBlock());
    font.SetStyle(shape.isBold, shape.isItalic);
    return Sized(std::move(font), shape.height, shape.width);
}

NBaseStyle::FontShape NBaseStyle::LoadFontShape(const NXMLItem& item, const FontShape& otherwise,
                                                double factor) const {
    FontShape shape{.height = otherwise.height * factor, .width = otherwise.width * factor};
    NLoadAttribute(item, "height", shape.height);
    NLoadAttribute(item, "width", shape.width);
    NLoadAttribute(item, "bold", shape.isBold);
    NLoadAttribute(item, "italic", shape.isItalic);
    shape.height *= factor * resizeY_;
    shape.width *= factor * resizeX_;
    return shape;
}

NCursor NBaseStyle::LoadCursor(const NString& id) const {
    const NPackageEntry& entry = GetResources().Find(id);
    NMemoryStream picture = entry.Open();
    NCursor cursor;
    cursor.bitmap = NTGAReader::Read(picture);
    cursor.alphaThreshold = 50;
    NLoadAttribute(entry.Definition(), "hotx", cursor.hotSpot.x);
    NLoadAttribute(entry.Definition(), "hoty", cursor.hotSpot.y);
    NLoadAttribute(entry.Definition(), "minalpha", cursor.alphaThreshold);
    return cursor;
}

void NBaseStyle::LoadMainColors() {
    for (std::size_t i = 0; i < mainColors.size(); ++i)
        mainColors[i] = NColor::FromString(GetDefinition().GetAttribute(NameMainColor(i), "FFFFFF"));
}

void NBaseStyle::LoadColors() {
    const NXMLItem& colors = GetDefinition().GetRequiredSubItem("colors");
    colors_.Fill(
        [&](NStdColor color) { return NColor::FromString(colors.GetRequiredAttribute(ToString(color))); });
    stateFactors_ = {};
    NLoadAttribute(colors, "disabledalpha", stateFactors_.disabled);
    NLoadAttribute(colors, "focusedalpha", stateFactors_.focused);
    NLoadAttribute(colors, "highlightedalpha", stateFactors_.hovered);
    NLoadAttribute(colors, "clickedalpha", stateFactors_.pressed);
}

void NBaseStyle::LoadContentRendering() {
    const NXMLItem* const all = GetDefinition().FindSubItem("contentrendering");
    contentRendering_.Fill([all](NControlType type) {
        ContentRendering rendering;
        const NXMLItem* const item = all ? all->FindSubItem(ToString(type)) : nullptr;
        if (!item) return rendering;
        NLoadAttribute(*item, "invert", rendering.inversion);
        NLoadAttribute(*item, "textshadowalpha", rendering.textShadowAlpha);
        return rendering;
    });
}
