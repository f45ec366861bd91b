#include "plugin/NAudioEffectPlugin.h"

#include "plugin/NCallMember.h"

std::int64_t NAudioEffectPlugin::Dispatch(NEffectOpcode opcode, NHostCallParams& arguments) {
    using Effect = NAudioEffectPlugin;
    switch (opcode) {
        case NEffectOpcode::Prepare:
            return NCallMember(*this, &Effect::Prepare, arguments);
        case NEffectOpcode::Process:
            return NCallMember(*this, &Effect::Process, arguments);
        case NEffectOpcode::IsTailSilent:
            return NCallMember(*this, &Effect::IsTailSilent, arguments);
        case NEffectOpcode::GetLatency:
            return NCallMember(*this, &Effect::GetLatency, arguments);
        case NEffectOpcode::ProcessSilence:
            return NCallMember(*this, &Effect::ProcessSilence, arguments);
        case NEffectOpcode::GetTailSize:
            return NCallMember(*this, &Effect::GetTailSize, arguments);
        case NEffectOpcode::ProcessUpdate:
            return NCallMember(*this, &Effect::ProcessUpdate, arguments);
        case NEffectOpcode::RefreshDisplay:
            return NCallMember(*this, &Effect::RefreshDisplay, arguments);
        default:
            return NPlugin::Dispatch(opcode, arguments);
    }
}
