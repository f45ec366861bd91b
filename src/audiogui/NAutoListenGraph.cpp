#include "audiogui/NAutoListenGraph.h"

#include "gui/graphs/NGraphEditor.h"

NString NAutoListenGraph::GetHint() const {
    if (!IsListening()) return {};
    const double frequency = source_.equalizer.listening->frequency;
    return NFormatFrequency(frequency) + "\n" + NFormatNote(frequency);
}

bool NAutoListenGraph::ProcessEvent(const NSystemEvent& event) {
    if (event.type == NSystemEvent::LeftUp && IsListening()) {
        Listen({});
        return true;
    }
    const bool wantsToListen = event.Holds(NInputState::Shift) || source_.equalizer.autoListens;
    const bool begins = event.type == NSystemEvent::LeftDown && wantsToListen &&
                        GetEditor().GetArea().Contains(event.position);
    if (!begins && (event.type != NSystemEvent::MouseMove || !IsListening())) return false;

    const auto [x, y] = GetEditor().GetMapping({}).ToValue(event.position);
    const double exponent = std::lerp(NLog10Of20, NLog10Of20000, std::clamp(x, 0.0, 1.0));
    Listen({{std::pow(10, exponent), std::clamp(y, 0.0, 1.0)}});
    return true;
}

void NAutoListenGraph::Listen(std::optional<NEqualizer::Listening> part) const {
    source_.Edit([&](NEqualizer& equalizer) { equalizer.listening = part; });
    GetEditor().Invalidate();
}
