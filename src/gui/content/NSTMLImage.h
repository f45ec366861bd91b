#pragma once

#include <variant>

#include "gui/content/NSTMLObject.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdIcon.h"

class NBitmap;

/**
 * An image of the style, `<img icon=save>` or `<img bitmap=notice>`, or one of the document: `<img
 * number=3>`.
 */
class NSTMLImage : public NSTMLObject {
public:
    using Source = std::variant<std::monostate, const NBitmap*, NStdIcon, NStdBitmap>;

    explicit NSTMLImage(const NSTMLAttributes& attributes);
    explicit NSTMLImage(NStdIcon icon) : NSTMLObject(NSTMLAttributes({})), source_(icon) {}

    NSize GetNaturalSize(const NSTMLContext& context) const override;

protected:
    void Draw(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;

private:
    const NBitmap* FindBitmap(const NSTMLContext& context) const;

    Source source_;
    std::optional<int> number_;  // for an image that the document holds
};
