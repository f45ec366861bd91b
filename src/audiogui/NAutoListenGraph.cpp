#include "audiogui/NAutoListenGraph.h"

#include "gui/graphs/NGraphEditor.h"

NString NAutoListenGraph::GetHint() const {
    const auto heard = source_.Read(&NEqualizer::listening);
    return heard ? NFormatFrequency(heard->frequency) + "\n" + NFormatNote(heard->frequency) : NString();
}

bool NAutoListenGraph::BeginDrag(const NSystemEvent& event) {
    const bool wantsToListen = event.Holds(NInputState::Shift) || source_.Read(&NEqualizer::autoListens);
    if (event.type != NSystemEvent::LeftDown || !wantsToListen) return false;
    if (!GetEditor().GetArea().Contains(event.position)) return false;
    Drag(event);
    return true;
}

void NAutoListenGraph::Drag(const NSystemEvent& event) {
    const auto [x, y] = GetEditor().GetMapping({}).ToValue(event.position);
    const double exponent = std::lerp(NLog10Of20, NLog10Of20000, std::clamp(x, 0.0, 1.0));
    Listen({{std::pow(10, exponent), std::clamp(y, 0.0, 1.0)}});
}

void NAutoListenGraph::Listen(std::optional<NEqualizer::Listening> part) const {
    source_.Edit([&](NEqualizer& equalizer) { equalizer.listening = part; });
}
