#include <gmock/gmock.h>

#include "core/NStringList.h"
#include "module/NResourcePackage.h"
#include "resources/embedded/NEmbeddedPackage.h"
#include "streams/NZLibStream.h"
#include "tests/Texts.h"

static NResourcePackage Load(NBytes bytes) {
    NMemoryStream stream(NMemoryBlock::Lend(bytes));
    NResourcePackage package;
    package.Load(stream);
    return package;
}

/** A package as another program may write it, with some attributes of its one resource. */
static std::string PackageWith(std::string attributes, std::uint32_t dataLength = 4) {
    const std::string definition =
        "<style><resources><Resources2 id=\"Tone\" " + attributes + "/></resources></style>";
    const std::uint32_t header[] = {7, static_cast<std::uint32_t>(definition.size()), dataLength};
    return std::string(reinterpret_cast<const char*>(header), sizeof(header)) + definition + "abcd";
}

static std::string TextOf(const NMemoryStream& stream) {
    return std::string(NCharactersOf(stream.GetBytes()));
}

TEST(NResourcePackage, HoldsAllPicturesOfThePlugin) {
    const struct {
        std::uint8_t width, height, descriptor, footer;
        NString ids;
    } groups[] = {
        {32, 32, 8, 26, "LOGO"},
        {11, 11, 8, 26,
         "MultiBandMute0 MultiBandMute1 multibandsolo0 MultiBandSolo1 MultiBandBypass0 MultiBandBypass1"},
        {26, 16, 32, 0, "EQBANDPASS Eqhighpass Eqhighshelf Eqlowpass Eqlowshelf"},
        {26, 16, 32, 0, "Eqhighslope Eqlowslope Eqnotch Eqallpass Eqpeak"},
        {19, 19, 32, 0, "Eqeqpoint EqEqPoint1 Eqeqpoint2 Eqeqpoint3 Eqeqpoint4 Eqeqpoint5"},
        {19, 19, 32, 0, "Eqeqpoint6 Eqeqpoint7 Eqeqpoint8 Eqeqpoint9 Eqeqpoint10"},
    };
    const NResourcePackage package = Load(NEmbeddedPackage());
    for (const auto& [width, height, descriptor, footer, ids] : groups)
        for (const NString& id : ids.Split(u' ')) {
            SCOPED_TRACE(testing::PrintToString(id));
            const NMemoryStream picture = package.Find(id).GetMemoryStream();
            const NBytes tga = picture.GetBytes();
            const std::uint8_t header[] = {0, 0, 2, 0,     0, 0,      0, 0,  0,
                                           0, 0, 0, width, 0, height, 0, 32, descriptor};
            const std::size_t end = sizeof(header) + 4 * width * height;
            ASSERT_EQ(tga.size(), end + footer);
            EXPECT_TRUE(std::ranges::equal(tga.first(sizeof(header)), header));

            int visiblePixels = 0;
            for (std::size_t alpha = sizeof(header) + 3; alpha < end; alpha += 4)
                visiblePixels += tga[alpha] > 127;
            EXPECT_GT(visiblePixels, width * height / 20);
            EXPECT_LT(visiblePixels, width * height);
        }
    EXPECT_EQ(MessageOf([&] { package.Find("nstyle"); }), "Cannot find the requested resource (nstyle).");
}

TEST(NResourcePackage, ReadsWhatItWrites) {
    NMemoryStream data;
    data.WriteString("ratio");
    NZLibStream compressed(data, NZLibStream::Mode::Compress);
    compressed.WriteString("knee");
    compressed.Finish();

    NXMLItem definition("style");
    NXMLItem& resources = definition.AddSubItem("resources");
    const auto add = [&](const NString& id, std::int64_t offset, std::int64_t size, int isCompressed) {
        NXMLItem& element = resources.AddSubItem("resource");
        element.SetAttribute("id", id);
        element.SetAttribute("offset", offset);
        element.SetAttribute("size", size);
        element.SetAttribute("compressed", isCompressed);
    };
    add("Ratio", 0, 5, 0);
    add("Knee", 5, data.GetSize() - 5, 1);
    add("ratio", 1, 2, 0);
    const NResourcePackage package(definition, data.GetSharedBlock());

    NMemoryStream file;
    package.Save(file);
    const NResourcePackage loaded = Load(file.GetBytes());
    EXPECT_EQ(loaded.definition, definition);
    EXPECT_EQ(TextOf(loaded.Find("ratio").GetMemoryStream()), "ratio");
    EXPECT_EQ(TextOf(loaded.Find("KNEE").Open()), "knee");
    EXPECT_EQ(MessageOf([&] { loaded.Find("Knee").GetMemoryStream(); }),
              "Attempt to attach compressed resource using memory-stream.");
}

TEST(NResourcePackage, RefusesDamagedPackages) {
    const NString outside = "The resource \"Tone\" lies outside of its package.";
    const NString tooShort = "Could not read the required data from the stream.";
    const struct {
        std::string bytes;
        NString message;
    } cases[] = {
        {PackageWith("offset=\"0\" size=\"4\""), "(nothing was thrown)"},
        {PackageWith("offset=\"-1\" size=\"4\""), outside},
        {PackageWith("offset=\"4\" size=\"-1\""), outside},
        {PackageWith("offset=\"abc\" size=\"4\""), outside},
        {PackageWith("offset=\"0\" size=\"2x\""), outside},
        {PackageWith("offset=\"1\" size=\"4\""), outside},
        {PackageWith("offset=\"5\" size=\"0\""), outside},
        {PackageWith("offset=\"1\" size=\"9223372036854775807\""), outside},
        {PackageWith("size=\"4\""), "Could not find the required attribute (offset)."},
        {PackageWith("offset=\"0\" size=\"4\"", 0xFFFFFFFF), tooShort},
        {std::string(11, '\xFF'), tooShort},
        {std::string(12, '\xFF'), tooShort},
    };
    for (const auto& [bytes, message] : cases) EXPECT_EQ(MessageOf([&] { Load(NBytesOf(bytes)); }), message);
}
