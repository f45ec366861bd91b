#pragma once

#include "audiogui/NEditSource.h"
#include "dsp/NEqualizer.h"
#include "gui/graphs/NGraph.h"

/** Lets the user hear only the frequencies under the pointer, while Shift and the button are held. */
class NAutoListenGraph : public NGraph {
public:
    explicit NAutoListenGraph(const NEditSource<NEqualizer>& source) : source_(source) {}
    ~NAutoListenGraph() override {
        if (source_.Read(&NEqualizer::listening)) EndDrag();
    }

    void Paint(NDrawer&) override {}
    NString GetHint() const override;
    bool BeginDrag(const NSystemEvent& event) override;
    void Drag(const NSystemEvent& event) override;
    void EndDrag() override { Listen({}); }

private:
    void Listen(std::optional<NEqualizer::Listening> part) const;

    const NEditSource<NEqualizer>& source_;
};
