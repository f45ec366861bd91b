#include <cmath>

#include "core/NRound.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/draw/NContrast.h"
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
        return factor > 0 ? std::clamp(factor, 0.5, 4.0) : 1;
    };
    resizeX_ = getFactor("ResizeX");
    resizeY_ = getFactor("ResizeY");

    pictureScale_ = 100;
    const auto isEnough = [this](int scale) { return scale >= GetPicturePercent(); };
    for (const NString& text : GetDefinition().GetAttribute("scales").Split(u' ')) {
        const auto scale = static_cast<int>(text.ToInteger());
        if (scale <= 0) continue;
        const bool isBetter =
            isEnough(pictureScale_) ? isEnough(scale) && scale < pictureScale_ : scale > pictureScale_;
        if (isBetter) pictureScale_ = scale;
    }
}

int NBaseStyle::GetPicturePercent() const {
    return static_cast<int>(NRound(100 * std::min(resizeX_, resizeY_)));
}

NSize NBaseStyle::GetRoomForPicture(NSize size) const {
    const double factor = std::min(resizeX_, resizeY_);
    return {static_cast<int>(NRound(size.width * resizeX_ / factor)),
            static_cast<int>(NRound(size.height * resizeY_ / factor))};
}

/** Truncates, but what there is stays visible. */
int NBaseStyle::ScaleBy(double factor, int length) {
    const int scaled = static_cast<int>(length * factor);
    return scaled != 0 ? scaled : std::clamp(length, -1, 1);
}

/** For what things need at least. If controls and lines lost a part of a pixel each, windows would shrink. */
static int RoundUp(double length) {
    constexpr double errorOfProducts = 1e-6;
    return static_cast<int>(std::ceil(length - errorOfProducts));
}

std::optional<int> NBaseStyle::ReadLength(const NXMLItem& item, const NString& attribute) {
    constexpr int shortest = -100, longest = 800;  // with which the editor still opens
    int length = 0;
    if (!NLoadAttribute(item, attribute, length)) return {};
    return std::clamp(length, shortest, longest);
}

void NBaseStyle::LoadWidth(const NXMLItem& item, const NString& attribute, int& width) const {
    if (const auto length = ReadLength(item, attribute)) width = ScaleX(*length);
}

void NBaseStyle::LoadHeight(const NXMLItem& item, const NString& attribute, int& height) const {
    if (const auto length = ReadLength(item, attribute)) height = ScaleY(*length);
}

void NBaseStyle::LoadLength(const NXMLItem& item, const NString& attribute, int& length) const {
    if (const auto found = ReadLength(item, attribute)) length = Scale(*found);
}

void NBaseStyle::LoadControlSizes() {
    const auto readSize = [](const NXMLItem& item, const NString& name, NSize size) {
        return NSize{ReadLength(item, name + "x").value_or(size.width),
                     ReadLength(item, name + "y").value_or(size.height)};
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
        minimalControlSizes_[type] = {RoundUp(least.width * resizeX_), RoundUp(least.height * resizeY_)};
        defaultControlSizes_[type] = {RoundUp(usual.width * resizeX_), RoundUp(usual.height * resizeY_)};
    }
}

void NBaseStyle::LoadMetrics() {
    metrics_.Fill([this](NStdMetric metric) {
        return ScaleMetric(metric, ReadLength(GetDefinition(), ToString(metric)).value_or(0));
    });
    const NSize box(metrics_[NStdMetric::CheckBoxIconSize], 0);
    for (auto* sizes : {&defaultControlSizes_, &minimalControlSizes_})
        (*sizes)[NControlType::CheckBox] = (*sizes)[NControlType::CheckBox] | box;
}

int NBaseStyle::ScaleMetric(NStdMetric metric, int value) const {
    switch (metric) {
        case NStdMetric::ContentSpaceX:
        case NStdMetric::ContentBorderX:
        case NStdMetric::TabSetLeftSize:
        case NStdMetric::TabSetRightSize:
        case NStdMetric::TabSetOverlapSize:
        case NStdMetric::MenuBarLeftSize:
        case NStdMetric::MenuBarRightSize:
        case NStdMetric::MenuBarOverlapSize:
        case NStdMetric::MaxStdIconSizeX:
        case NStdMetric::MaxStdBitmapSizeX:
        case NStdMetric::VSplitterSize:
        case NStdMetric::WindowBorderSizeX:
            return ScaleX(value);
        case NStdMetric::ContentSpaceY:
        case NStdMetric::ContentBorderY:
        case NStdMetric::DefaultListBoxItemHeight:
        case NStdMetric::DefaultTreeItemHeight:
        case NStdMetric::HSplitterSize:
        case NStdMetric::WindowBorderSizeY:
        case NStdMetric::MaxStdIconSizeY:
        case NStdMetric::MaxStdBitmapSizeY:
            return ScaleY(value);
        case NStdMetric::AlphaEnabled:
        case NStdMetric::AlphaDisabled:
            return value;
        default:
            return Scale(value);
    }
}

NBitmap NBaseStyle::LoadPicture(const NString& id) const {
    const NPackageEntry* const fitting =
        GetResources().FindOrNull(id + "@" + NString::FromInteger(pictureScale_));
    const NPackageEntry* const entry = fitting ? fitting : GetResources().FindOrNull(id);
    if (!entry) return NBitmap({1, 1});
    NMemoryStream stream = entry->Open();
    NBitmap picture = NTGAReader::Read(stream);
    const double factor = GetPicturePercent() / static_cast<double>(fitting ? pictureScale_ : 100);
    const auto scale = [factor](int extent) { return static_cast<int>(NRound(extent * factor)); };
    const NSize size = picture.GetSize();
    if (factor != 1) picture.Resize(NSize{scale(size.width), scale(size.height)} | NSize{1, 1});
    return picture;
}

void NBaseStyle::LoadImages() {
    const auto fill = [this]<class Image>(NStyleTable<Image, NBitmap>& images, const NString& prefix,
                                          const NString& inversion) {
        const bool isInverted = GetDefinition().GetAttribute(inversion).ToInteger() != 0;
        images.Fill([&](Image image) {
            NBitmap picture = LoadPicture(prefix + ToString(image));
            if (isInverted)
                std::ranges::transform(picture.GetPixels(), picture.GetPixels().begin(), &NColor::Inverted);
            return picture;
        });
    };
    fill(icons_, "icon", "inverticons");
    fill(bitmaps_, "bitmap", "invertbitmaps");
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
static void SetSize(NFont& font, double height, double width) {
    const auto setSize = [&] {
        font.SetSize(height, width);
        return true;
    };
    while (height >= 1 && !NGuard(false, setSize)) height *= 0.9;
}

/** The first face that is installed, or else the font file in the package. */
NFont NBaseStyle::LoadFont(const NXMLItem& item, double factor) const {
    constexpr int mostSpace = 10;  // words could not be read beyond
    NFont font;
    const int space = ReadLength(item, "spacebetweenchars").value_or(0);
    font.spaceBetweenChars = ScaleX(std::clamp(space, -mostSpace, mostSpace));
    const FontShape shape = ReadFontShape(item, {});
    for (const NXMLItem& face : item.SubItems("face")) {
        const FontShape own = ReadFontShape(face, shape);
        const auto open = [&] {
            font.OpenSystemFont(face.GetRequiredAttribute("name"), own.isBold, own.isItalic, true);
            return true;
        };
        if (!NGuard(false, open)) continue;
        ScaleFont(font, own.height * factor, own.width * factor);
        return font;
    }
    const NPackageEntry& file = GetResources().Find(item.GetRequiredAttribute("id"));
    font.LoadFromMemory(file.GetMemoryStream().GetSharedBlock());
    font.SetStyle(shape.isBold, shape.isItalic);
    ScaleFont(font, shape.height * factor, shape.width * factor);
    return font;
}

/** Lines grow like all else: by itself, the font would round their height anew in each size. */
void NBaseStyle::ScaleFont(NFont& font, double height, double width) const {
    SetSize(font, height, width);
    const int lineHeight = RoundUp(font.GetLineHeight() * resizeY_);
    SetSize(font, height * resizeY_, width * resizeX_);
    font.SetLineHeight(std::max(lineHeight, font.GetLineHeight()));
}

/** A face has the size of its font, unless it says otherwise. */
NBaseStyle::FontShape NBaseStyle::ReadFontShape(const NXMLItem& item, const FontShape& font) {
    const auto limit = [](double size) { return std::clamp(size, 6.0, 100.0); };
    FontShape shape{.height = font.height, .width = font.width};
    if (const NString* height = item.FindAttribute("height"))
        shape.height = limit(height->ParseDouble().value_or(12));
    if (const NString* width = item.FindAttribute("width")) {
        const double number = width->ParseDouble().value_or(0);
        shape.width = number > 0 ? limit(number) : 0;
    }
    NLoadAttribute(item, "bold", shape.isBold);
    NLoadAttribute(item, "italic", shape.isItalic);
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
    iconColor = NColor::FromString(GetDefinition().GetRequiredAttribute("iconcolor"));
    std::ranges::transform(mainColors, tints_.begin(), [](NColor color) { return Tint{color}; });
    tints_[3] = MakeHighlightTint();
}

/** Less saturated than the user has it, where beads and ticks could not be seen on the window. */
NBaseStyle::Tint NBaseStyle::MakeHighlightTint() const {
    constexpr NColor ground = NColor::FromRGB(38, 38, 38);  // of windows, before they are tinted
    constexpr std::uint8_t brightness = 227;                // of beads and ticks
    constexpr double enough = 3;
    const NColor color = mainColors[3];
    const NHSV hsv = color.ToHSV();
    int saturation = hsv.saturation;
    const auto make = [&](std::uint8_t value) {
        return NColor::FromHSV({hsv.hue, static_cast<std::uint8_t>(saturation), value}, color.alpha);
    };
    while (saturation > 0 && NContrast(make(brightness), ground) < enough) --saturation;
    if (saturation == hsv.saturation) return {color};
    return {make(255), static_cast<float>(saturation) / static_cast<float>(hsv.saturation)};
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
