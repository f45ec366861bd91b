#include "gui/draw/NTGAReader.h"

#include <array>

#include "core/NInvalidContents.h"
#include "streams/NMemoryStream.h"

namespace {

int ReadWord(NBytes bytes) { return bytes[0] | bytes[1] << 8; }

class Image {
public:
    explicit Image(NBytes file) : rest_(file) {
        if (file.size() < 18) throw NInvalidContents("No TGA header present.");
        const NBytes header = Take(18);
        const bool hasPalette = header[1] != 0;
        const int paletteLength = ReadWord(header.subspan(5));
        const int paletteDepth = header[7];
        isCompressed_ = header[2] & 8;
        size_ = {static_cast<std::int16_t>(ReadWord(header.subspan(12))),
                 static_cast<std::int16_t>(ReadWord(header.subspan(14)))};
        depth_ = hasPalette ? 8 : header[16];
        beginsAtTop_ = header[17] & 32;

        Take(header[0]);  // a text
        const bool isKnown = depth_ == 8 || depth_ == 16 || depth_ == 24 || depth_ == 32;
        const bool isPaletteKnown = paletteLength <= 256 && (paletteDepth == 24 || paletteDepth == 32);
        if (!isKnown || (hasPalette && !isPaletteKnown)) throw NInvalidContents("Invalid TGA header.");

        for (int i = 0; i < (hasPalette ? paletteLength : 256); ++i) {
            const auto grey = static_cast<std::uint8_t>(i);
            palette_[i] = hasPalette ? TakeColor(paletteDepth) : NColor{grey, grey, grey, 255};
        }
    }

    NBitmap Read() {
        NBitmap bitmap(size_);
        for (std::span<NColor> pixels = bitmap.GetPixels(); !pixels.empty();)
            pixels = pixels.subspan(ReadPacket(pixels));
        if (!beginsAtTop_) bitmap.FlipVertical();
        return bitmap;
    }

private:
    /** Reads one or more pixels, and returns how many. */
    std::size_t ReadPacket(std::span<NColor> pixels) {
        const int packet = isCompressed_ ? Take(1)[0] : 0;
        const std::size_t count = std::min<std::size_t>((packet & 127) + 1u, pixels.size());
        const bool isRepeated = packet & 128;
        if (isRepeated)
            std::ranges::fill(pixels.first(count), TakePixel());
        else
            std::ranges::generate(pixels.first(count), [this] { return TakePixel(); });
        return count;
    }

    NColor TakePixel() { return depth_ == 8 ? palette_[Take(1)[0]] : TakeColor(depth_); }

    NColor TakeColor(int depth) {
        const NBytes bytes = Take(static_cast<std::size_t>(depth / 8));
        if (depth == 24) return {bytes[0], bytes[1], bytes[2], 255};
        if (depth == 32) return {bytes[0], bytes[1], bytes[2], bytes[3]};

        const int word = ReadWord(bytes);
        const auto channel = [word](int shift) {
            return static_cast<std::uint8_t>((word >> shift & 31) << 3);
        };
        return {channel(0), channel(5), channel(10), static_cast<std::uint8_t>(word & 0x8000 ? 128 : 0)};
    }

    NBytes Take(std::size_t size) {
        if (size > rest_.size()) NStream::ThrowReadError();
        const NBytes taken = rest_.first(size);
        rest_ = rest_.subspan(size);
        return taken;
    }

    NBytes rest_;
    bool isCompressed_;
    NSize size_;
    int depth_;
    bool beginsAtTop_;
    std::array<NColor, 256> palette_;  // of greys where the file has none
};

}  // namespace

NBitmap NTGAReader::Read(NStream& stream) {
    NMemoryStream file;
    stream.CopyTo(file);
    return Image(file.GetBytes()).Read();
}
