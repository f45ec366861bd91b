#include "tools/host/Vst3Plugin.h"

#include <algorithm>
#include <cstring>
#include <filesystem>

#include "hosts/vst3/NVST3Object.h"
#include "pluginterfaces/base/ibstream.h"
#include "pluginterfaces/base/ipluginbase.h"
#include "pluginterfaces/vst/ivstparameterchanges.h"

using namespace Steinberg;
using namespace Steinberg::Vst;

/** "NBrevane.vst3/Contents/x86_64-linux/NBrevane.so" */
static std::string FindLibrary(const std::filesystem::path& bundle) {
    if (!std::filesystem::is_directory(bundle)) return bundle;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(bundle))
        if (entry.path().extension() == ".so") return entry.path();
    throw std::runtime_error("There is no library in " + bundle.string() + ".");
}

static void Check(tresult result, const char* action) {
    if (result != kResultOk) throw std::runtime_error(std::string("The plug-in cannot ") + action + ".");
}

template <class Interface> static IPtr<Interface> Query(FUnknown& object, const TUID id) {
    void* found = nullptr;
    Check(object.queryInterface(id, &found), "do what an effect does");
    return owned(static_cast<Interface*>(found));
}

static ParameterInfo GetInfo(IEditController& controller, int index) {
    ParameterInfo info;
    Check(controller.getParameterInfo(index, info), "tell of its parameters");
    return info;
}

Vst3Plugin::Vst3Plugin(const std::string& bundle, double sampleRate, int blockSize)
    : library_(FindLibrary(bundle)) {
    library_.Find<bool(void*)>("ModuleEntry")(nullptr);
    const auto factory = owned(library_.Find<IPluginFactory*()>("GetPluginFactory")());
    PClassInfo info;
    Check(factory->getClassInfo(0, &info), "tell what it is");
    name_ = info.name;
    void* component = nullptr;
    Check(factory->createInstance(info.cid, IComponent_iid, &component), "be made");
    component_ = owned(static_cast<IComponent*>(component));
    processor_ = Query<IAudioProcessor>(*component_, IAudioProcessor_iid);
    controller_ = Query<IEditController>(*component_, IEditController_iid);

    Check(component_->initialize(nullptr), "begin");
    ProcessSetup setup{kOffline, kSample32, blockSize, sampleRate};
    Check(processor_->setupProcessing(setup), "work at this rate");
    Check(component_->setActive(true), "begin to work");
    for (int index = 0; index < ParameterCount(); ++index) ids_.push_back(GetInfo(*controller_, index).id);
}

Vst3Plugin::~Vst3Plugin() {
    component_->setActive(false);
    component_->terminate();
    controller_ = nullptr;
    processor_ = nullptr;
    component_ = nullptr;
    library_.Find<bool()>("ModuleExit")();
}

// Parameters.

/** Changes for one call: each parameter has one point. */
class Change final : public NVST3Object<IParameterChanges, IParamValueQueue> {
public:
    Change(ParamID id, double position) : id_(id), position_(position) {}

    int32 getParameterCount() override { return 1; }
    IParamValueQueue* getParameterData(int32) override { return this; }
    IParamValueQueue* addParameterData(const ParamID&, int32&) override { return nullptr; }
    ParamID getParameterId() override { return id_; }
    int32 getPointCount() override { return 1; }
    tresult getPoint(int32, int32& offset, ParamValue& value) override {
        offset = 0;
        value = position_;
        return kResultOk;
    }
    tresult addPoint(int32, ParamValue, int32&) override { return kResultFalse; }

private:
    void* FindInterface(const TUID) override { return nullptr; }

    ParamID id_;
    double position_;
};

static std::string ToText(const TChar* text) {
    std::string bytes;
    while (*text) bytes += static_cast<char>(*text++);
    return bytes;
}

std::string Vst3Plugin::ParameterName(int index) { return ToText(GetInfo(*controller_, index).title); }

std::string Vst3Plugin::ParameterText(int index) {
    String128 text;
    Check(controller_->getParamStringByValue(ids_[index], Parameter(index), text), "tell a value");
    return ToText(text);
}

void Vst3Plugin::SetParameter(int index, double position) {
    Change change(ids_[index], position);
    controller_->setParamNormalized(ids_[index], position);
    ProcessData data;  // without sound, as hosts do it that have stopped
    data.inputParameterChanges = &change;
    processor_->process(data);
}

void Vst3Plugin::SetParameterText(int index, const std::string& text) {
    String128 wide = {};
    std::copy_n(text.begin(), std::min<std::size_t>(text.size(), 127), wide);
    double position = 0;
    Check(controller_->getParamValueByString(ids_[index], wide, position), "read the value");
    SetParameter(index, position);
}

// State.

/** Bytes to read and to write. */
class MemoryStream final : public NVST3Object<IBStream> {
public:
    explicit MemoryStream(std::span<const std::uint8_t> initial = {})
        : bytes(initial.begin(), initial.end()) {}

    tresult read(void* buffer, int32 size, int32* count) override {
        const int32 rest = static_cast<int32>(bytes.size()) - position_;
        const int32 read = std::clamp(rest, 0, size);
        std::memcpy(buffer, bytes.data() + position_, read);
        position_ += read;
        if (count) *count = read;
        return kResultOk;
    }
    tresult write(void* buffer, int32 size, int32* count) override {
        const auto* begin = static_cast<const std::uint8_t*>(buffer);
        bytes.insert(bytes.end(), begin, begin + size);
        if (count) *count = size;
        return kResultOk;
    }
    tresult seek(int64, int32, int64*) override { return kNotImplemented; }
    tresult tell(int64*) override { return kNotImplemented; }

    std::vector<std::uint8_t> bytes;

private:
    void* FindInterface(const TUID) override { return nullptr; }

    int32 position_ = 0;
};

std::vector<std::uint8_t> Vst3Plugin::SaveState() {
    MemoryStream stream;
    Check(component_->getState(&stream), "save its settings");
    return stream.bytes;
}

bool Vst3Plugin::LoadState(std::span<const std::uint8_t> state) {
    MemoryStream stream(state);
    return component_->setState(&stream) == kResultOk;
}

void Vst3Plugin::Process(float* const* inputs, float* const* outputs, int sampleCount) {
    AudioBusBuffers in, out;
    in.numChannels = out.numChannels = 2;
    in.channelBuffers32 = const_cast<float**>(inputs);
    out.channelBuffers32 = const_cast<float**>(outputs);
    ProcessData data;
    data.numSamples = sampleCount;
    data.numInputs = data.numOutputs = 1;
    data.inputs = &in;
    data.outputs = &out;
    processor_->process(data);
}
