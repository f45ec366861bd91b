#include "module/NModule.h"

#include <cstring>
#include <dlfcn.h>
#include <filesystem>

#include "core/NLibraryLock.h"
#include "module/ModuleEntry.h"
#include "module/NLibraryHandle.h"
#include "resources/doc/NHelpTexts.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"

/**
 * The host's folder when it loaded the library. It may open us by a path relative to that, and then move on.
 */
static const std::filesystem::path folderAtLoad = [] {
    std::error_code error;
    return std::filesystem::current_path(error);
}();

static NString FindOwnFile() {
    static const char inThisLibrary = 0;
    Dl_info library;
    if (!dladdr(&inThisLibrary, &library)) throw NException("Could not find the file of the library.");
    return NFromUTF8((folderAtLoad / library.dli_fname).lexically_normal().native());
}

void NModule::Initialize() {
    NGuard([this] {
        path_ = FindOwnFile();
        dataFolderName_ = NFile::RemoveExtension(path_);
        LoadResources();
    });
}

void NModule::LoadResources() {
    if (!embeddedPackage_.empty()) {
        NMemoryStream package(NMemoryBlock::Lend(embeddedPackage_));
        return resources_.Load(package);
    }
    const NString file = NFile::CombinePath(NFile::ExtractDirectory(path_), dataFolderName_ + ".nrf");
    if (!NFile::Exists(file)) return;
    NStdFileStream package(file);
    resources_.Load(package);
}

void NModule::DLLLoaded(NLibraryHandle& library) {
    NGuard([&] {
        const auto initialize =
            reinterpret_cast<decltype(&NLibraryDLLInitialize)>(library.FindExport("NLibraryDLLInitialize"));
        if (!initialize) return;
        const NLibraryInitializationParams params{&NMemoryFunctions(), &NLibraryLock(), library.Path()};
        library.module = initialize(&params);
    });
}

std::int64_t NModule::CallService(const char* name, NHostCallParams& params) {
    if (NString::Borrow(name).EqualsNoCase("NRegisterAllPlugins")) {
        const auto* text = reinterpret_cast<const char*>(params[0].value);
        RegisterAllPlugins(text ? NString::Copy(text) : NString());
        return 0;
    }
    for (const NModuleService& service : services_)
        if (std::strcmp(service.name, name) == 0) return service.function(*this, params);
    return -1;
}

NString NModule::GetDataPath(const NString& name) {
    const NString path = NFile::CombinePath(NFile::GetSystemPath(NSystemFolder::UserData), name);
    NGuard([&] { NFile::CreatePath(path); });
    return path;
}

static NString LoadText(const NString& name) {
    static const NResourcePackage texts = [] {
        NMemoryStream data(NMemoryBlock::Lend(NHelpTexts()));
        NResourcePackage package;
        package.Load(data);
        return package;
    }();
    const NString file = NFile::CombinePath(NModule::GetGlobalDataPath(), "Doc/" + name + ".txt");
    return NFile::Exists(file) ? NStdFileStream(file).ReadAllText() : texts.Find(name).Open().ReadAllText();
}

NString NModule::LoadDocumentation(const NString& name, const NString& heading) {
    return NGuard(NString(), [&] {
        const NString text = "\n" + LoadText(name);
        const NString before = heading.IsEmpty() ? NString("\n") : "\n# " + heading + "\n";
        const int start = text.Find(before);
        if (start < 0) return NString();
        const NString section = text.Mid(start + before.Length());
        const int end = section.Find("\n# ");
        return end < 0 ? section : section.Mid(0, end);
    });
}
