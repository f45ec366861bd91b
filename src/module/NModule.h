#pragma once

#include "core/NStringList.h"
#include "module/NResourcePackage.h"

class NLibraryHandle;
class NModule;

struct NHostCallArgument {
    std::intptr_t value = 0;                    // a number or an address
    std::unique_ptr<NObject> object = nullptr;  // what the call hands over
};
using NHostCallParams = std::array<NHostCallArgument, 4>;

/** A function that other modules of the library call by its name. */
struct NModuleService {
    const char* name;
    std::int64_t (*function)(NModule& module, NHostCallParams& params);
};

/**
 * What all instances of a plug-in share: where its library lies, its resources, its data folders, and what it
 * offers to other modules. NEnsureModule leads to the one of the process.
 */
class NModule : public NObject {
public:
    /** Takes the package that is part of the library, if there is one. */
    explicit NModule(NBytes embeddedPackage = {}) : embeddedPackage_(embeddedPackage) {}

    /**
     * Finds the library's file, its resources and the name of its data folder. Never fails: what cannot be
     * found is missing.
     */
    virtual void Initialize();

    /** Shares the memory functions and the lock of the library with another one, and gets its module. */
    virtual void DLLLoaded(NLibraryHandle& library);

    virtual void RegisterAllPlugins(const NString&) {}

    /** What the service of that name answers, or -1 when there is none. */
    virtual std::int64_t CallService(const char* name, NHostCallParams& params);

    /** The file of the library. */
    const NString& Path() const { return path_; }
    const NString& DataFolderName() const { return dataFolderName_; }
    const NResourcePackage& Resources() const { return resources_; }

    /** Folders below that of the maker in the user's data. They are created when they are missing. */
    static NString GetDataPath(const NString& name);
    static NString GetGlobalDataPath() { return GetDataPath("Data"); }
    NString GetModuleDataPath() const { return GetDataPath(dataFolderName_); }

    /**
     * One of the texts that tell of the product, up to its first heading or the part under that heading, or
     * nothing. A file in the data folder takes its place.
     */
    static NString LoadDocumentation(const NString& name, const NString& heading = {});

protected:
    NList<NModuleService> services_;

private:
    void LoadResources();

    NBytes embeddedPackage_;
    NResourcePackage resources_;
    NString path_;
    NString dataFolderName_;
};
