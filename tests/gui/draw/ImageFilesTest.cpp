#include <gtest/gtest.h>
#include <png.h>

#include "gui/draw/NAlphaMask.h"
#include "gui/draw/NPNGCodec.h"
#include "gui/draw/NTGAReader.h"
#include "streams/NMemoryStream.h"
#include "tests/Fuzz.h"
#include "tests/Texts.h"

namespace {

NMemoryStream Open(const std::string& file) {
    return NMemoryStream(NMemoryBlock(std::vector<std::uint8_t>(file.begin(), file.end())));
}

/** A PNG as other programs write them. Rows hold samples as libpng takes them. */
std::string WritePNG(int width, int depth, int colorType, int interlace, const std::vector<std::string>& rows,
                     const std::vector<png_color>& palette = {}, std::vector<png_byte> transparency = {}) {
    std::string file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_set_write_fn(
        png, &file,
        [](png_structp stream, png_bytep bytes, png_size_t size) {
            static_cast<std::string*>(png_get_io_ptr(stream))->append(reinterpret_cast<char*>(bytes), size);
        },
        nullptr);
    png_set_IHDR(png, info, width, static_cast<int>(rows.size()), depth, colorType, interlace, 0, 0);
    if (!palette.empty()) png_set_PLTE(png, info, palette.data(), static_cast<int>(palette.size()));
    if (!transparency.empty())
        png_set_tRNS(png, info, transparency.data(), static_cast<int>(transparency.size()), nullptr);
    std::vector<png_bytep> pointers;
    for (const std::string& row : rows)
        pointers.push_back(reinterpret_cast<png_bytep>(const_cast<char*>(row.data())));
    png_set_rows(png, info, pointers.data());
    png_write_png(png, info, PNG_TRANSFORM_IDENTITY, nullptr);
    png_destroy_write_struct(&png, &info);
    return file;
}

std::vector<NColor> GetPixels(const NBitmap& bitmap) {
    return {bitmap.GetPixels().begin(), bitmap.GetPixels().end()};
}

NColor Grey(int level, int alpha = 255) {
    const auto channel = static_cast<std::uint8_t>(level);
    return NColor::FromRGB(channel, channel, channel, static_cast<std::uint8_t>(alpha));
}

const std::vector<png_color> palette = {{1, 2, 3}, {250, 0, 0}, {0, 250, 0}, {0, 0, 250}};
const std::vector<NColor> colors = {NColor::FromRGB(1, 2, 3, 0), NColor::FromRGB(250, 0, 0, 100),
                                    NColor::FromRGB(0, 250, 0), NColor::FromRGB(0, 0, 250)};

struct PNGCase {
    const char* what;
    std::string file;
    std::vector<NColor> pixels;
};

std::vector<PNGCase> MakePNGs() {
    using std::string_literals::operator""s;
    constexpr int grey = PNG_COLOR_TYPE_GRAY, greyAlpha = PNG_COLOR_TYPE_GRAY_ALPHA;
    constexpr int rgb = PNG_COLOR_TYPE_RGB, rgba = PNG_COLOR_TYPE_RGB_ALPHA, indexed = PNG_COLOR_TYPE_PALETTE;
    const std::vector<NColor> ramp = {Grey(0), Grey(85), Grey(170), Grey(255)};
    const std::vector<NColor> veil = {Grey(10, 255), Grey(200, 100)};
    const std::vector<NColor> pair = {NColor::FromRGB(1, 2, 3), NColor::FromRGB(255, 128, 0)};
    const std::vector<NColor> clear = {NColor::FromRGB(1, 2, 3, 4), NColor::FromRGB(255, 128, 0, 255)};
    std::vector<NColor> square;
    std::vector<std::string> rows(9);
    for (int i = 0; i < 81; ++i) {
        square.push_back(NColor::FromRGB(static_cast<std::uint8_t>(i), 5, 6, 7));
        rows[i / 9] += {static_cast<char>(i), 5, 6, 7};
    }
    return {
        {"grey, 1 bit", WritePNG(4, 1, grey, 0, {"\x60"s}), {Grey(0), Grey(255), Grey(255), Grey(0)}},
        {"grey, 2 bits", WritePNG(4, 2, grey, 0, {"\x1B"s}), ramp},
        {"grey, 4 bits", WritePNG(4, 4, grey, 0, {"\x05\xAF"s}), ramp},
        {"grey, 8 bits", WritePNG(4, 8, grey, 0, {"\x00\x55\xAA\xFF"s}), ramp},
        {"grey, 16 bits", WritePNG(4, 16, grey, 0, {"\x00\x00\x55\x55\xAA\xAA\xFF\xFF"s}), ramp},
        {"grey and alpha", WritePNG(2, 8, greyAlpha, 0, {"\x0A\xFF\xC8\x64"s}), veil},
        {"grey and alpha, 16 bits", WritePNG(2, 16, greyAlpha, 0, {"\x0A\x0A\xFF\xFF\xC8\xC8\x64\x64"s}),
         veil},
        {"colours", WritePNG(2, 8, rgb, 0, {"\x01\x02\x03\xFF\x80\x00"s}), pair},
        {"colours, 16 bits", WritePNG(2, 16, rgb, 0, {"\x01\x01\x02\x02\x03\x03\xFF\xFF\x80\x80\x00\x00"s}),
         pair},
        {"colours and alpha", WritePNG(2, 8, rgba, 0, {"\x01\x02\x03\x04\xFF\x80\x00\xFF"s}), clear},
        {"interlaced", WritePNG(9, 8, rgba, PNG_INTERLACE_ADAM7, rows), square},
        {"palette, 2 bits", WritePNG(4, 2, indexed, 0, {"\x1B"s}, palette, {0, 100}), colors},
        {"palette, 4 bits", WritePNG(4, 4, indexed, 0, {"\x01\x23"s}, palette, {0, 100}), colors},
        {"palette, 8 bits", WritePNG(4, 8, indexed, 0, {"\x00\x01\x02\x03"s}, palette, {0, 100}), colors},
    };
}

/** The header, and whatever follows it. */
std::string WriteTGA(int width, int height, int depth, const std::string& rest, bool isCompressed = false,
                     bool beginsAtTop = true, int paletteLength = 0, int paletteDepth = 0) {
    std::string file(18, 0);
    file[1] = paletteDepth != 0;
    file[2] = static_cast<char>(isCompressed ? 10 : 2);
    file[5] = static_cast<char>(paletteLength);
    file[6] = static_cast<char>(paletteLength >> 8);
    file[7] = static_cast<char>(paletteDepth);
    file[12] = static_cast<char>(width);
    file[13] = static_cast<char>(width >> 8);
    file[14] = static_cast<char>(height);
    file[16] = static_cast<char>(depth);
    file[17] = static_cast<char>(beginsAtTop ? 32 : 0);
    return file + rest;
}

std::vector<NColor> ReadTGA(const std::string& file) {
    NMemoryStream stream = Open(file);
    return GetPixels(NTGAReader::Read(stream));
}

/** A mask of 17 by 2: a square of its own values, and one that is the same all over. */
std::string WriteMask() {
    using std::string_literals::operator""s;
    std::string values(256, 0);
    values[0] = 10;
    values[17] = 20;
    return "\x11\0\0\0\x02\0\0\0"s + std::string(12, 0) + "\x01\0\0\0"s + values + "\0\0\0\0\x37\0\0\0MASK"s;
}

}  // namespace

TEST(NPNGCodec, ReadsImagesOfEveryKindAndWritesThemBack) {
    for (const auto& [what, file, pixels] : MakePNGs()) {
        SCOPED_TRACE(what);
        NMemoryStream stream = Open(file);
        const NBitmap bitmap = NPNGCodec::Read(stream);
        EXPECT_EQ(GetPixels(bitmap), pixels);

        NMemoryStream written;
        NPNGCodec::Write(bitmap, written);
        written.Seek(0);
        EXPECT_EQ(GetPixels(NPNGCodec::Read(written)), pixels);
    }
    NMemoryStream stream;
    EXPECT_EQ(MessageOf([&] { NPNGCodec::Write({}, stream); }), "An empty image cannot be saved as PNG.");
}

TEST(NPNGCodec, RefusesDamagedFiles) {
    std::vector<std::string> files;
    for (const PNGCase& png : MakePNGs()) files.push_back(png.file);
    for (const std::size_t size : {std::size_t{0}, std::size_t{7}, files[0].size() / 2}) {
        NMemoryStream stream = Open(files[0].substr(0, size));
        EXPECT_EQ(MessageOf([&] { NPNGCodec::Read(stream); }), "Error loading a PNG file.");
    }
    Fuzz(files, [](const std::string& file) {
        NMemoryStream stream = Open(file);
        NPNGCodec::Read(stream);
    });
}

TEST(NTGAReader, ReadsImagesOfEveryKind) {
    using std::string_literals::operator""s;
    const std::vector<NColor> pair = {{1, 2, 3, 255}, {4, 5, 6, 255}};
    EXPECT_EQ(ReadTGA(WriteTGA(2, 1, 24, "\1\2\3\4\5\6")), pair);
    EXPECT_EQ(ReadTGA(WriteTGA(1, 2, 24, "\4\5\6\1\2\3", false, false)), pair) << "from the bottom";
    EXPECT_EQ(ReadTGA(WriteTGA(1, 1, 32, "\1\2\3\4")), (std::vector<NColor>{{1, 2, 3, 4}}));
    EXPECT_EQ(ReadTGA(WriteTGA(2, 1, 16, "\xFF\x7F\xFF\xFF")),
              (std::vector<NColor>{{248, 248, 248, 0}, {248, 248, 248, 128}}));
    EXPECT_EQ(ReadTGA(WriteTGA(1, 1, 8, "\x50")), (std::vector<NColor>{Grey(0x50)}));
    EXPECT_EQ(ReadTGA(WriteTGA(5, 1, 8, "\x82\x01\x01\x02\x03", true)),
              (std::vector<NColor>{Grey(1), Grey(1), Grey(1), Grey(2), Grey(3)}));
    EXPECT_EQ(ReadTGA(WriteTGA(2, 1, 8, "\xFF\x01", true)), (std::vector<NColor>{Grey(1), Grey(1)}))
        << "too long";
    EXPECT_EQ(ReadTGA(WriteTGA(3, 1, 8, "\1\2\3\4\5\6\1\0\2"s, false, true, 2, 24)),
              (std::vector<NColor>{pair[1], pair[0], {}}));
    EXPECT_TRUE(ReadTGA(WriteTGA(0, 1, 24, "")).empty());
}

TEST(NTGAReader, RefusesDamagedFiles) {
    EXPECT_EQ(MessageOf([] { ReadTGA("short"); }), "Invalid file contents. No TGA header present.");
    EXPECT_EQ(MessageOf([] { ReadTGA(WriteTGA(1, 1, 8, "", false, true, 1, 16)); }),
              "Invalid file contents. Invalid TGA header.");
    EXPECT_EQ(MessageOf([] { ReadTGA(WriteTGA(1, 1, 12, "")); }),
              "Invalid file contents. Invalid TGA header.");
    EXPECT_EQ(MessageOf([] { ReadTGA(WriteTGA(2, 1, 24, "12345")); }),
              "Could not read the required data from the stream.");
    Fuzz({WriteTGA(3, 2, 24, "\x81 123 456", true), WriteTGA(3, 1, 8, "123456", false, false, 1, 24)},
         ReadTGA);
}

TEST(NAlphaMask, KnowsWhatItCovers) {
    NAlphaMask mask({4, 3});
    const std::uint8_t pixels[] = {0,   100, 255, 99,  //
                                   99,  0,   0,   0,   //
                                   255, 0,   255, 255};
    std::ranges::copy(pixels, mask.GetPixels().begin());
    EXPECT_EQ(mask.GetCoveredParts(100), (std::vector<NRect>{{1, 0, 2, 0}, {0, 2, 0, 2}, {2, 2, 3, 2}}));
}

TEST(NAlphaMask, ReadsMaskFilesAndPaintsThem) {
    NMemoryStream stream = Open(WriteMask());
    const NAlphaMask mask = NAlphaMask::Read(stream);
    ASSERT_EQ(mask.GetSize(), (NSize{17, 2}));
    EXPECT_EQ(mask.GetRow(0)[0], 10);
    EXPECT_EQ(mask.GetRow(1)[1], 20);
    EXPECT_EQ(mask.GetRow(1)[16], 0x37);
    EXPECT_EQ(mask.ToBitmap({1, 2, 3, 127}).GetRow(1)[1], (NColor{1, 2, 3, 10}));
    EXPECT_TRUE(std::ranges::equal(NAlphaMask(mask.ToBitmap({1, 2, 3, 255})).GetPixels(), mask.GetPixels()));

    const auto read = [](const std::string& file) {
        NMemoryStream damaged = Open(file);
        NAlphaMask::Read(damaged);
    };
    std::string file = WriteMask();
    file.back() = 'X';
    EXPECT_EQ(MessageOf([&] { read(file); }), "Invalid file contents. No alpha mask terminator found.");
    file[20] = 2;
    EXPECT_EQ(MessageOf([&] { read(file); }), "Invalid file contents. Invalid sector state.");
    Fuzz({WriteMask()}, read);
}

TEST(NBitmap, ChangesColours) {
    NBitmap bitmap({2, 1});
    const auto change = [&](auto how) {
        bitmap.GetRow(0)[0] = {100, 50, 0, 9};
        bitmap.GetRow(0)[1] = {80, 80, 80, 9};
        how();
        return GetPixels(bitmap);
    };
    const NColor red = NColor::FromRGB(255, 0, 0);
    EXPECT_EQ(change([&] { bitmap.ColorizeHue(red); }),
              (std::vector<NColor>{{0, 0, 99, 9}, {79, 79, 79, 9}}));
    EXPECT_EQ(change([&] { bitmap.Colorize(red); }), (std::vector<NColor>{{0, 0, 99, 9}, {0, 0, 79, 9}}));
    EXPECT_EQ(change([&] { bitmap.AdjustSaturation(0, 0); }),
              (std::vector<NColor>{{100, 100, 100, 9}, {80, 80, 80, 9}}));
    EXPECT_EQ(change([&] { bitmap.AdjustSaturation(1, 300); })[1], (NColor{0, 0, 80, 9}));
}

TEST(NBitmap, Softens) {
    NBitmap bitmap({4, 3});
    bitmap.GetRow(1)[1] = {0, 0, 100, 255};
    bitmap.GetRow(1)[3] = {0, 0, 200, 0};
    bitmap.BlurPlus(0.2f);
    EXPECT_EQ(bitmap.GetRow(1)[1], (NColor{0, 0, 100 * 204 / 256, 255 * 204 / 256}));
    EXPECT_EQ(bitmap.GetRow(1)[2], (NColor{0, 0, (79 / 4 + 200 / 4) * 51 / 256, 203 / 4 * 51 / 256}));
    EXPECT_EQ(bitmap.GetRow(1)[3], (NColor{0, 0, 200, 0}));
}

TEST(NBitmap, ChangesItsSize) {
    NBitmap bitmap({2, 2});
    std::ranges::fill(bitmap.GetPixels(), NColor{200, 200, 200, 255});
    bitmap.Resize({0, 0});
    EXPECT_EQ(bitmap.GetSize(), (NSize{2, 2}));
    bitmap.Create({2, 2});
    EXPECT_EQ(bitmap.GetRow(1)[1], (NColor{200, 200, 200, 255})) << "kept its pixels";
    bitmap.Resize({3, 1});
    EXPECT_EQ(GetPixels(bitmap), std::vector(3, NColor{200, 200, 200, 255}));
    EXPECT_EQ(MessageOf([&] {
                  bitmap.Create({1 << 30, 1 << 30});
              }),
              "Could not create system bitmap with direct access.");
    bitmap.Resize({0, 5});
    EXPECT_TRUE(bitmap.IsEmpty());
}
