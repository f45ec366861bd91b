#pragma once

#include <optional>

#include "gui/core/NCaptionType.h"
#include "gui/core/NControlType.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NCursor.h"
#include "gui/draw/NFont.h"
#include "gui/style/NStyleTable.h"
#include "module/NResourcePackage.h"

/**
 * Reads colours, fonts, images and sizes from the definition in a resource package, and works out the frames
 * of controls.
 *
 * "ResizeX" and "ResizeY" scale the GUI. Pictures keep their proportions, and so follow the smaller one. They
 * may be there in several "scales": "dial@150" is for 150 %. Between two of them the larger one is made
 * smaller.
 */
class NBaseStyle : public NStyle {
public:
    void LoadResources(NStream& package) override;
    void SaveResources(NStream& package) const override;
    void LoadConfiguration(const NXMLItem& configuration) override;
    void SaveConfiguration(NXMLItem& configuration) const override;
    bool ShowConfigurationWindow(NControl* owner) override;
    void Initialize() override;

    const NBitmap& GetIcon(NStdIcon icon) const override { return icons_[icon]; }
    const NBitmap& GetBitmap(NStdBitmap bitmap) const override { return bitmaps_[bitmap]; }
    const NFont& GetFont(NStdFont font) const override { return fonts_[font]; }
    const NCursor& GetCursor(NStdCursor cursor) const override { return cursors_[cursor]; }
    int GetMetric(NStdMetric metric) const override { return metrics_[metric]; }
    NColor GetColor(NStdColor color, const NControl* control, int state) const override;
    std::uint8_t GetTextShadowAlpha(const NControl& control) const override;

    int ScaleX(int length) const override { return ScaleBy(resizeX_, length); }
    int ScaleY(int length) const override { return ScaleBy(resizeY_, length); }

    NSize GetDefaultSize(const NControl& control) const override;
    NSize GetMinimalClientSize(const NControl& control) const override;
    NSize GetSizeForClient(const NControl& control, NSize clientSize) const override;
    NSize GetCollapsedSize(const NControl& control) const override;
    int AddFrame(const NControl& control, NAxis axis, int clientExtent) const override;
    int RemoveFrame(const NControl& control, NAxis axis, int extent) const override;
    FrameRectangles GetFrameRectangles(const NControl& control) const override;
    bool IsPointInside(const NControl& control, NPoint point) const override;
    bool IsPointInCaption(const NControl& control, NPoint point) const override;

    /** The colours that the user can change. ApplyMainColors has all windows show them. */
    std::array<NColor, 4> mainColors;
    NColor iconColor;
    /** Whether the definition makes anything of a main colour. */
    bool UsesMainColor(std::size_t index) const;
    void ApplyMainColors();
    /** Initializes it again after a change, and lays out all windows that use it. */
    void Rebuild();

    /** A main colour as pictures take it on. */
    struct Tint {
        NColor color;
        float saturation = 1;  // of pictures that take only its hue
    };
    const Tint& GetTint(std::size_t index) const { return tints_[index]; }

    /** A picture of the package, as large as the GUI has it. One that is missing is a clear pixel. */
    NBitmap LoadPicture(const NString& id) const;
    /** The room for such a picture where the two factors differ. */
    NSize GetRoomForPicture(NSize size) const;

    /** A length in design units, as far as that makes sense. */
    static std::optional<int> ReadLength(const NXMLItem& item, const NString& attribute);
    // Lengths in pixels: across, down, or without a direction. Without the attribute they stay as they are.
    void LoadWidth(const NXMLItem& item, const NString& attribute, int& width) const;
    void LoadHeight(const NXMLItem& item, const NString& attribute, int& height) const;
    void LoadLength(const NXMLItem& item, const NString& attribute, int& length) const;

protected:
    /** With or without the free rows below it. 0 for controls that have no caption. */
    virtual int GetCaptionHeight(NControlType type, NCaptionType caption, bool withSpaceBelow) const = 0;
    /** How wide the frame is at each side. */
    virtual NSize GetFrameBorder(NControlType type) const = 0;

    // Both throw when there is no package yet.
    const NXMLItem& GetDefinition() const { return GetResources().definition; }
    NXMLItem& GetDefinition();

    // How strong things are drawn for controls in a state.
    std::uint8_t FadeForState(std::uint8_t alpha, int state) const;
    NColor FadeForState(NColor color, int state) const {
        return color.WithAlpha(FadeForState(color.alpha, state));
    }

    NStyleTable<NControlType, NSize> defaultControlSizes_;
    NStyleTable<NControlType, NSize> minimalControlSizes_;
    double resizeX_ = 1;
    double resizeY_ = 1;

private:
    static int ScaleBy(double factor, int length);
    const NResourcePackage& GetResources() const;
    void FindAndLoadResources();
    void LoadScale();
    int GetPicturePercent() const;
    void LoadControlSizes();
    void LoadMetrics();
    int ScaleMetric(NStdMetric metric, int value) const;
    void LoadImages();
    void LoadFonts();
    /** In design units. */
    struct FontShape {
        double height = 12;
        double width = 0;  // 0 for the one that the font has at its height
        bool isBold = false;
        bool isItalic = false;
    };
    NFont LoadFont(const NXMLItem& item, double factor) const;
    static FontShape ReadFontShape(const NXMLItem& item, const FontShape& font);
    void ScaleFont(NFont& font, double height, double width) const;
    NCursor LoadCursor(const NString& id) const;
    static NString NameMainColor(std::size_t index);
    void LoadMainColors();
    Tint MakeHighlightTint() const;
    void LoadColors();
    void LoadContentRendering();

    NSize GetBorder(const NControl& control) const;
    int GetTop(const NControl& control) const;
    bool IsInverted(const NControl& control) const;

    std::optional<NResourcePackage> resources_;
    int pictureScale_ = 100;  // of those in "scales", in percent

    NStyleTable<NStdCursor, NCursor> cursors_;
    NStyleTable<NStdFont, NFont> fonts_;
    NStyleTable<NStdIcon, NBitmap> icons_;
    NStyleTable<NStdBitmap, NBitmap> bitmaps_;
    NStyleTable<NStdColor, NColor> colors_;
    NStyleTable<NStdMetric, int> metrics_;
    std::array<Tint, 4> tints_;

    /** Multiply the alpha of colours. */
    struct StateFactors {
        float disabled = 1;
        float focused = 1;
        float hovered = 1;
        float pressed = 1;
    };
    StateFactors stateFactors_;

    struct ContentRendering {
        std::int8_t inversion = -1;  // 0 or 1, otherwise as the parent has it
        std::uint8_t textShadowAlpha = 100;
    };
    NStyleTable<NControlType, ContentRendering> contentRendering_;
};
