#pragma once

#include "gui/content/NSTML.h"
#include "gui/content/NSTMLParagraph.h"
#include "gui/content/NSTMLTableRow.h"
#include "xml/NMLParser.h"

/** Builds the items of a rich text from its markup. */
class NSTMLReader : public NMLParser {
public:
    NSTMLReader(NSTMLContainer& items, const NSTML::Options& options)
        : items_(items), options_(options), container_(&items) {}

    /** Throws at the first mistake, and leaves the items that come before it. */
    void Read(const NString& markup);

protected:
    bool OnElement(const NString& name, NAttributes& attributes, bool isClosing) override;
    void OnText(NString text) override;

private:
    /** What a tag does at its beginning and at its end. */
    struct Element {
        NString name;
        void (NSTMLReader::*begin)(const NSTMLAttributes& attributes);
        void (NSTMLReader::*end)();
    };
    static const Element elements[];

    struct Tag {
        NString name;
        NAttributes attributes = {};
        bool isClosing = false;
    };
    /** Tags that are carried out wherever the name of the set stands as a tag. */
    struct TagSet {
        NString name;
        std::vector<Tag> tags = {};
    };
    void CarryOut(const Tag& tag);
    bool CarryOutElement(const Tag& tag);
    std::vector<Tag> ReadTagSets(const Tag& tag);
    void BeginTagSet(const NSTMLAttributes& attributes);

    // Styles. Each kind has a stack, whose last one counts.
    enum class Opacity : std::uint8_t {};
    enum class Inversion { On };
    template <class Style> std::vector<Style>& GetStack() { return std::get<std::vector<Style>>(styles_); }
    template <class Style> std::optional<Style> GetLast();
    template <class Style> void Push(Style style);
    template <auto style> void Begin(const NSTMLAttributes&) { Push(style); }
    template <class Style> void End();
    void BeginAlpha(const NSTMLAttributes& attributes);
    void ShowStyle();

    // Paragraphs, and what stands in them or between them.
    template <int alignment> void BeginAligned(const NSTMLAttributes& attributes);
    void BeginParagraph(const NSTMLAttributes& attributes);
    void EndParagraph() { paragraph_ = nullptr; }
    NSTMLParagraph& AddParagraph();
    NSTMLParagraph::Run& AddRun();
    void AddImage(const NSTMLAttributes& attributes);
    template <class Object> void AddObject(const NSTMLAttributes& attributes);
    void AddLine(const NSTMLAttributes& attributes);
    void Ignore() {}

    // Tables and lists.
    void BeginRow(const NSTMLAttributes& attributes);
    void BeginCell(const NSTMLAttributes& attributes);
    void EndCell();
    void EndRow();
    void BeginListItem(const NSTMLAttributes& attributes);
    void AddRow(std::unique_ptr<NSTMLTableRow> row, int gapAbove);
    void AddCell(std::unique_ptr<NSTMLTableCell> cell);
    void MoveTo(NSTMLContainer* container);

    NSTMLContainer& items_;
    const NSTML::Options options_;

    // Where the next text goes.
    NSTMLContainer* container_;  // null between the cells of a table
    NSTMLParagraph* paragraph_ = nullptr;
    std::vector<NSTMLTableRow*> rows_;  // from the outermost to the innermost one

    // What it looks like.
    template <class... Styles> using Stacks = std::tuple<std::vector<Styles>...>;
    Stacks<NStdFont, NStdColor, Opacity, Inversion> styles_;
    int alignment_ = 0;

    std::vector<TagSet> tagSets_;
    bool isInTagSet_ = false;
    std::size_t repeatedTags_ = 0;
};
