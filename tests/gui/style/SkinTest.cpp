#include "tests/gui/style/SkinTest.h"

#include <gmock/gmock.h>

#include "gui/draw/NFontFace.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdCursor.h"
#include "gui/draw/NStdFont.h"
#include "gui/draw/NStdIcon.h"
#include "gui/draw/NTGAReader.h"

using namespace testing;

static const NResourcePackage& GetSkin() {
    static const NResourcePackage skin = LoadSkin();
    return skin;
}

static NBitmap ReadPicture(const NString& id) {
    NMemoryStream picture = GetSkin().Find(id).Open();
    return NTGAReader::Read(picture);
}

template <class Enum> static void ExpectPictures(const NString& prefix, int largest) {
    for (const char* name : NEnumNames<Enum>) {
        const NString id = prefix + NString::Borrow(name);
        SCOPED_TRACE(PrintToString(id));
        const NSize size = ReadPicture(id).GetSize();
        EXPECT_LE(size.width, largest);
        EXPECT_EQ(size.width, size.height);
        EXPECT_EQ(ReadPicture(id + "@200").GetSize(), NSize(2 * size.width, 2 * size.height));
    }
}

TEST(Skin, HasEveryIconAndMessageInSeveralSizes) {
    ExpectPictures<NStdIcon>("icon", 16);
    ExpectPictures<NStdBitmap>("bitmap", 48);
}

TEST(Skin, HasCursorsWithTheirHotSpots) {
    for (const char* name : NEnumNames<NStdCursor>) {
        const NString id = "cursor" + NString::Borrow(name);
        SCOPED_TRACE(PrintToString(id));
        EXPECT_EQ(ReadPicture(id).GetSize(), NSize(32, 32));
        for (const NString& attribute : {NString("hotx"), NString("hoty")})
            EXPECT_THAT(GetSkin().Find(id).Definition().GetRequiredAttribute(attribute).ParseInteger(),
                        Optional(AllOf(Gt(0), Lt(32))));
    }
}

TEST(Skin, HasAFontForEveryUse) {
    const NXMLItem& fonts = GetSkin().definition.GetRequiredSubItem("fonts");
    for (const char* name : NEnumNames<NStdFont>) {
        const NString id = fonts.GetRequiredSubItem(NString::Borrow(name)).GetRequiredAttribute("id");
        const NFontFace face(GetSkin().Find(id).GetMemoryStream().GetSharedBlock());
        EXPECT_TRUE(face.GetName().StartsWith("Roboto")) << PrintToString(face.GetName());
    }
}
