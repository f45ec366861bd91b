#include <cstdlib>
#include <ctime>
#include <gtest/gtest.h>
#include <random>

#include "streams/NMemoryStream.h"
#include "tests/Fuzz.h"
#include "tests/Texts.h"
#include "tests/streams/FileSizeLimit.h"
#include "tests/streams/TemporaryFolder.h"
#include "xml/NXMLItemTreeIterator.h"
#include "xml/NXMLLimits.h"

static NXMLItem Load(std::string_view document) {
    NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(document)));
    NXMLItem root;
    root.LoadCompressed(stream);
    return root;
}

static std::string Save(const NXMLItem& root, NXMLForm form) {
    NMemoryStream stream;
    root.SaveToStream(stream, form);
    return std::string(NCharactersOf(stream.GetBytes()));
}

static std::string SaveCompressed(const NXMLItem& root) {
    NMemoryStream stream;
    root.SaveCompressed(stream);
    return std::string(NCharactersOf(stream.GetBytes()));
}

TEST(NXMLDocument, HasAnIndentedAndACompactForm) {
    NXMLItem root("settings");
    root.SetAttribute("Version", 3);
    root.AddSubItem("Bypass").SetAttribute("Value", "0");
    root.AddSubItem("Text").text = "a&b";
    root.AddSubItem("Group").AddSubItem("Gain");

    EXPECT_EQ(Save(root, NXMLForm::Indented), R"(<?xml version="1.0" encoding="utf-8"?>
<settings Version="3">
	<Bypass Value="0"/>
	<Text>
		a&amp;b
	</Text>
	<Group>
		<Gain/>
	</Group>
</settings>
)");
    EXPECT_EQ(Save(root, NXMLForm::Compact), R"(<?xml version="1.0" encoding="utf-8"?>
<settings Version="3"><Bypass Value="0"/>
<Text>a&amp;b</Text>
<Group><Gain/></Group>
</settings>
)");
}

TEST(NXMLDocument, ReadsWhatPeopleWrite) {
    const struct {
        std::string_view document;
        const char* sameAs;
    } cases[] = {
        {"\xEF\xBB\xBF<?xml version=\"1.0\"?>\r\n<!DOCTYPE a>\r\n<a/> <broken", "<a/>"},
        {"<A B = x  c='y'/>", "<A B=\"x\" c=\"'y'\"/>"},
        {"<a b=\"one \n  two\tthree\"/>", "<a b=\"one   two\tthree\"/>"},
        {"<a b='1' B='2'/>", "<a B=\"'2'\"/>"},
        {"<a>\n one\t\n two <b/> three<!-- - > four --> </a>", "<a>one two three<b/></a>"},
        {"<a>&AMP;lt; &lt;&#10;&gt; &copy; &#65; &lt</a>",
         "<a>&amp;lt; &lt;&#10;&gt; &amp;copy; &amp;#65; &amp;lt</a>"},
        {"<a><![CDATA[ x &amp; <y> ]]></a>", "<a>x &amp;amp; &lt;y&gt;</a>"},
        {"<?xml encoding=\"windows-1250\"?>\n<a>\x8A</a>", "<a>\xC5\xA0</a>"},
        {"<?xml version='1.0' encoding='windows-1250'?>\n<a>\x8A</a>", "<a>\xC5\xA0</a>"},
        {"<?xml encoding='windows-1250' ?>\n<a>\x8A</a>", "<a>\xC5\xA0</a>"},
        {"<a><b>not closed", "<a><b>not closed</b></a>"},
        {" \n ", ""},
    };
    for (const auto& [document, sameAs] : cases) EXPECT_EQ(Load(document), Load(sameAs)) << document;
}

TEST(NXMLDocument, ThatIsDamagedIsRefusedWithAMessage) {
    const std::string_view cases[][2] = {
        {"words", "Text outside of any element."},
        {"<!-- comment -->", "The XML does not contain any elements."},
        {"<a></b>", "Invalid file contents. Invalid closing element name."},
        {"</a>", "Invalid file contents. Invalid closing element name."},
        {"<a></a b>", "Invalid file contents. Invalid closing element syntax."},
        {"<a b>", "Invalid file contents. Invalid character found where attribute expected."},
        {"<a =b>", "Invalid file contents. Special character found where attribute expected."},
        {"<a /b>", "Invalid file contents. Invalid element finishing sequence."},
        {"<a b=\"c", "Invalid file contents. No ending delimiter found."},
        {"<a><!-- comment", "Invalid file contents. No ending delimiter found."},
        {"<", "Invalid file contents. No element name found."},
        {"<?xml encoding=\"elvish\"?><a/>", "No codec found for encoding elvish."},
    };
    for (const auto& [document, message] : cases)
        EXPECT_EQ(MessageOf([&] { Load(document); }), NString::Copy(message)) << document;
}

class RandomTree {
public:
    NXMLItem Make(int levels) {
        NXMLItem item(u"item\u00E9" + NString::FromInteger(Below(9)));
        for (int count = Below(4); count > 0; --count)
            item.SetAttribute("a" + NString::FromInteger(Below(20)), Characters(Below(12)));
        for (int words = Below(3) ? 0 : Below(60); words > 0; --words)
            item.text += Characters(1 + Below(8)) + NString::Borrow(words > 1 ? " " : "");
        for (int count = levels > 0 ? Below(6) : 0; count > 0; --count)
            item.subItems.push_back(Make(levels - 1));
        return item;
    }

private:
    int Below(int limit) { return static_cast<int>(random_() % limit); }

    /** Blanks and line feeds come only between others, where both are kept in texts and in attributes. */
    NString Characters(int count) {
        NString text;
        for (; count > 0; --count) text += characters_[random_() % characters_.size()];
        return text;
    }

    std::mt19937 random_{1};
    std::vector<NString> characters_ = {"a",   "Z",     "0",   "&",       "<",       ">",          "\"",
                                        "'",   "/",     "=",   "!",       "?",       ";",          "]]>",
                                        "-->", "&amp;", "&lt", u"\u00E9", u"\u4E2D", u"\U0001F3B5"};
};

TEST(NXMLDocument, ComesBackFromEveryForm) {
    RandomTree trees;
    for (int round = 0; round < 30; ++round) {
        const NXMLItem tree = trees.Make(5);
        EXPECT_EQ(Load(Save(tree, NXMLForm::Indented)), tree);
        EXPECT_EQ(Load(Save(tree, NXMLForm::Compact)), tree);
        EXPECT_EQ(Load(SaveCompressed(tree)), tree);
    }

    NXMLItem czech(u"p\u0159edvolba");
    for (const char* encoding : {"windows-1250", "utf-16"}) {
        NMemoryStream stream;
        czech.SaveToStream(stream, NXMLForm::Compact, NString::Borrow(encoding));
        EXPECT_EQ(Load(NCharactersOf(stream.GetBytes())), czech) << encoding;
    }
}

TEST(NXMLDocument, IsTheSameToPython) {
    const TemporaryFolder folder;
    const std::string copy =
        "python3 -c 'import sys, xml.etree.ElementTree as tree;"
        "tree.parse(sys.argv[1]).write(sys.argv[2], \"utf-8\")' " +
        (folder / "ours").native() + " " + (folder / "theirs").native();
    RandomTree trees;
    for (const NXMLForm form : {NXMLForm::Indented, NXMLForm::Compact}) {
        const NXMLItem tree = trees.Make(6);
        tree.SaveToFile(folder.Path("ours"), form);
        ASSERT_EQ(std::system(copy.c_str()), 0);
        EXPECT_EQ(Load(folder.Read("theirs")), tree);
    }
}

TEST(NXMLDocument, HoldsAThousandLevelsAndRefusesMore) {
    const auto nested = [](int levels) {
        std::string document;
        for (int level = 0; level < levels; ++level) document += "<a>";
        return document;
    };
    const NXMLItem deep = Load(nested(1000));
    EXPECT_EQ(Load(Save(NXMLItem(deep), NXMLForm::Indented)), deep);
    NXMLItem deeper("a");
    deeper.subItems.push_back(deep);
    EXPECT_THROW(Save(deeper, NXMLForm::Indented), NException);
    EXPECT_EQ(MessageOf([&] { Load(nested(100'000)); }),
              "Invalid file contents. Too many elements inside each other.");
}

TEST(NXMLDocument, ThatIsCompressedIsWholeOrRefused) {
    NXMLItem presets("presets");
    for (int index = 0; index < 40; ++index) presets.AddSubItem("preset").SetAttribute("gain", index * 0.37);
    const std::string whole = SaveCompressed(presets);
    ASSERT_EQ(Load(whole), presets);

    for (std::size_t place = 1; place < whole.size(); ++place) {
        std::string damaged = whole;
        damaged[place] ^= 4;
        EXPECT_THROW(Load(damaged), NException) << "damaged at " << place;
        EXPECT_THROW(Load(whole.substr(0, place)), NException) << "cut at " << place;
    }
}

TEST(NXMLDocument, ThatIsDamagedIsRefusedOrReadAndSavedLikeAnyOther) {
    NXMLItem tree = RandomTree().Make(3);
    tree.AddSubItem("packed").SetXMLValue(tree);
    tree.AddSubItem("bytes").SetBinaryData(NBytesOf("abc"), NBinaryForm::Compressed);
    const std::vector<std::string> inputs = {
        Save(tree, NXMLForm::Indented), SaveCompressed(tree),
        "<?xml encoding=\"utf-16\" ?>\n<!DOCTYPE><a b=c d=\"&lt;\n\"><![CDATA[e]]><!-- --><f/>&#10;</a>"};
    Fuzz(inputs, [](const std::string& input) {
        NXMLItem root = Load(input);
        for (NXMLItemTreeIterator walk(root); const NXMLItem* item = walk.Next();) {
            if (item->IsNamed("packed")) item->GetXMLValue();
            if (item->IsNamed("bytes")) item->GetBinaryData(NBinaryForm::Compressed);
        }
        const NXMLItem saved = Load(Save(root, NXMLForm::Indented));
        EXPECT_EQ(Load(Save(saved, NXMLForm::Compact)), saved) << input;
    });
}

TEST(NXMLDocument, StaysAsItIsWhenLoadingFails) {
    NXMLItem item = Load("<a b=\"1\">text<c/></a>");
    const NXMLItem before = item;
    NMemoryStream broken(NMemoryBlock::Lend(NBytesOf("<d e=\"2\"></f>")));
    EXPECT_THROW(item.LoadFromStream(broken), NException);
    EXPECT_EQ(item, before);
}

TEST(NXMLDocument, IsReadUpToItsDamage) {
    const TemporaryFolder folder;
    const NXMLItem presets = Load("<presets><preset name=\"a\"/><preset name=\"b\"/></presets>");
    const std::string markup = Save(presets, NXMLForm::Indented), compressed = SaveCompressed(presets);
    const std::string utf16 = "\xFF\xFE" + NEncoding::GetCodec("utf-16").Encode(NString::Copy(markup));
    const std::size_t second = markup.find("<preset name=\"b");
    const struct {
        std::string content;
        std::size_t presetCount;
        NString problem;
    } cases[] = {
        {markup, 2, ""},
        {compressed, 2, ""},
        {utf16, 2, ""},
        {"", 0, ""},
        {markup.substr(0, markup.size() - 5), 2, "Invalid file contents. Invalid closing element syntax."},
        {markup.substr(0, second), 1, "Invalid file contents. The end is missing."},
        {markup.substr(0, second) + std::string(4096, '\0') + "</presets>", 1,
         "Invalid file contents. The end is missing."},
        {markup.substr(0, second) + "</preset>" + markup.substr(second), 2,
         "Invalid file contents. Invalid closing element name."},
        {std::string(10, '\0'), 0, "Invalid file contents. The end is missing."},
        {compressed.substr(0, compressed.size() - 12), 1, "The compressed stream has invalid content."},
    };
    for (const auto& [content, presetCount, problem] : cases) {
        folder.Write("presets.xml", content);
        NXMLItem read;
        EXPECT_EQ(read.RecoverFromFile(folder.Path("presets.xml")), problem) << content;
        EXPECT_EQ(read.subItems.size(), presetCount) << content;
    }
}

/** How many presets can be loaded from the compressed ones in a folder and those within it. */
static int CountWholePresets(const NXMLItem& folder, const NXMLItem& expected) {
    int count = 0;
    for (const NXMLItem& item : folder.subItems) {
        if (item.IsNamed("Directory")) count += CountWholePresets(item, expected);
        if (item.IsNamed("preset")) count += NGuard(false, [&] { return item.GetXMLValue() == expected; });
    }
    return count;
}

TEST(NXMLDocument, LosesAtMostTwoPresetsForOneWrongBit) {
    NXMLItem settings("preset"), presets("presets");
    settings.SetAttribute("gain", 0.5);
    for (const std::string_view folder : {"Drums", "Bass", "Vocals"}) {
        NXMLItem& directory = presets.AddSubItem("Directory");
        directory.SetAttribute("Name", NString::Copy(folder));
        for (int index = 0; index < 4; ++index) {
            NXMLItem& preset = directory.AddSubItem("preset");
            preset.SetAttribute("compressed", 1);
            preset.SetAttribute("name", index);
            preset.SetXMLValue(settings);
        }
    }
    for (const NXMLForm form : {NXMLForm::Indented, NXMLForm::Compact}) {
        const std::string markup = Save(presets, form);
        const std::size_t start = markup.find("<Directory");
        for (std::size_t bit = start * 8; bit < markup.size() * 8; ++bit) {
            std::string damaged = markup;
            damaged[bit / 8] ^= 1 << bit % 8;
            NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(damaged)));
            NXMLItem read;
            std::ignore = read.Recover(stream);
            ASSERT_GE(CountWholePresets(read, settings), 10) << damaged.substr(bit / 8 - 20, 40);
        }
    }
}

TEST(NXMLDocument, RecoversNoHalfPresets) {
    const std::pair<std::string, std::string> cases[] = {
        {"<p><preset><a/><b =/></preset><preset><c/></preset></p>", "<p><preset><c/></preset></p>"},
        {"<p><preset><a/><preset><c/></preset></p>", "<p><preset><c/></preset></p>"},
        {"<p><preset><a><b></a></preset><preset><c/></preset></p>", "<p><preset><c/></preset></p>"},
        {"<p><Directory Name=\"x\"><preset><a/>", "<p><Directory Name=\"x\"/></p>"},
        {"<p x=\"1\"><a y=\"2\"/></b><c/></p>", "<p x=\"1\"><a y=\"2\"/><c/></p>"},
    };
    for (const auto& [damaged, expected] : cases) {
        NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(damaged)));
        NXMLItem read;
        EXPECT_NE(read.Recover(stream), "") << damaged;
        EXPECT_EQ(read, Load(expected)) << damaged;
    }
}

TEST(NXMLDocument, ThatIsCraftedTakesNoLongerThanOthers) {
    const auto repeat = [](std::string_view markup, int times) {
        std::string repeated = "<r>";
        while (--times >= 0) repeated += markup;
        return repeated;
    };
    const auto measure = [](const std::string& document) {
        NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(document)));
        NXMLItem read;
        const std::clock_t start = std::clock();
        EXPECT_NE(read.Recover(stream), "");
        return std::clock() - start;
    };
    const std::clock_t usual = measure(repeat("<a>b</a>", 500'000));
    EXPECT_LT(measure(repeat("a<!---->", 500'000)), 5 * usual);
    EXPECT_LT(measure(repeat("<a>", 998) + repeat("</b>", 1'000'000)), 5 * usual);
}

TEST(NXMLDocument, RefusesMoreItemsThanMemoryHolds) {
    std::string markup = "<a>";
    for (std::size_t item = 0; item < NXMLLimits::mostItems; ++item) markup += "<a/>";
    EXPECT_EQ(MessageOf([&] { Load(markup); }), "Invalid file contents. Too many elements.");
}

TEST(NXMLDocument, SavedToAFullDiskLeavesTheOldFile) {
    const TemporaryFolder folder;
    NXMLItem presets("presets");
    presets.SaveToFile(folder.Path("file"), NXMLForm::Indented);
    const std::string old = folder.Read("file");

    for (int index = 0; index < 1000; ++index) presets.AddSubItem("preset");
    const FileSizeLimit limit(10000);
    EXPECT_THROW(presets.SaveToFile(folder.Path("file"), NXMLForm::Indented), NException);
    EXPECT_EQ(folder.Read("file"), old);
}

TEST(NXMLDocument, KeepsWhateverIsInNames) {
    NXMLItem keyboard("Range mode");
    for (char16_t key = 1; key < 0x80; ++key) keyboard.AddSubItem(NString(key)).SetAttribute(NString(key), 1);
    EXPECT_EQ(Load(Save(keyboard, NXMLForm::Compact)), keyboard);
    EXPECT_EQ(MessageOf([] { Save(NXMLItem(), NXMLForm::Compact); }),
              "An XML entity cannot have an empty name.");

    for (const std::string_view document : {"<caf\xE9s/>", "<\xFF \x80=\"1\"/>", "<\xED\xA0\x80/>"}) {
        const NXMLItem damaged = Load(document), saved = Load(Save(damaged, NXMLForm::Compact));
        EXPECT_EQ(Load(Save(saved, NXMLForm::Compact)), saved);
        EXPECT_EQ(saved.attributes, damaged.attributes);
    }
}
