#pragma once

#include "gui/core/NControl.h"

/** Shows a content: a text, an image, or both. */
class NControlContent : public NControl {
public:
    NControlContent(NControl& parent, NString name, NContentDataRef content);

    void SetContent(NContentDataRef content);
    /** Leaves it to the caller to have it repainted. */
    void AssignContent(NContentDataRef content);
    /** What it shows now. */
    virtual NContentDataRef GetContent() const;
    NString GetText() const { return GetContent()->GetText(); }

    void LoadFromXML(const NXMLItem& item) override;
    NSize GetContentSize() override;
    int ComputePlasticSize(NAxis axis, int extent) override;

protected:
    void PaintContent(NDrawer& drawer) override;

    /** Where the contents stand that it is given. Without it they say so themselves. */
    void AlignContents(NAlignment alignment);
    NContentDataRef Aligned(NContentDataRef content) const;

private:
    NContentDataRef content_;
    std::optional<NAlignment> alignment_;
};
