#include "hosts/vst3/NPluginFactory.h"

#include "core/NUndying.h"
#include "hosts/vst3/NAudioPluginVST3Adapter.h"

using namespace Steinberg;

NPluginFactory& NPluginFactory::Get() {
    static NUndying<NPluginFactory> factory;
    return factory.value;
}

void* NPluginFactory::FindInterface(const TUID id) {
    return FindIn({{FUnknown_iid, this},
                   {IPluginFactory_iid, this},
                   {IPluginFactory2_iid, this},
                   {IPluginFactory3_iid, this}},
                  id);
}

tresult NPluginFactory::getFactoryInfo(PFactoryInfo* info) {
    *info = PFactoryInfo(product.maker, product.webAddress, product.mailAddress, PFactoryInfo::kUnicode);
    return kResultOk;
}

static PClassInfo2 GetClass() {
    return PClassInfo2(product.classId, PClassInfo::kManyInstances, kVstAudioEffectClass, product.name, 0,
                       product.category, nullptr, product.version, "VST 3.5.2");
}

tresult NPluginFactory::getClassInfo(int32 index, PClassInfo* info) {
    if (index != 0) return kInvalidArgument;
    const PClassInfo2 all = GetClass();
    *info = PClassInfo(all.cid, all.cardinality, all.category, all.name);
    return kResultOk;
}

tresult NPluginFactory::getClassInfo2(int32 index, PClassInfo2* info) {
    if (index != 0) return kInvalidArgument;
    *info = GetClass();
    return kResultOk;
}

tresult NPluginFactory::getClassInfoUnicode(int32 index, PClassInfoW* info) {
    if (index != 0) return kInvalidArgument;
    info->fromAscii(GetClass());
    return kResultOk;
}

tresult NPluginFactory::setHostContext(FUnknown* context) {
    hostContext_ = context;
    return kResultOk;
}

tresult NPluginFactory::createInstance(FIDString classId, FIDString interfaceId, void** object) {
    *object = nullptr;
    if (!FUnknownPrivate::iidEqual(classId, product.classId)) return kNoInterface;
    return NGuard(kResultFalse, [&] {
        auto* adapter = new NAudioPluginVST3Adapter;
        const tresult result = adapter->queryInterface(reinterpret_cast<const int8*>(interfaceId), object);
        adapter->release();
        return result;
    });
}
