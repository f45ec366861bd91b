#include "net/NNetEntity.h"

#include <arpa/inet.h>
#include <memory>
#include <netdb.h>
#include <optional>
#include <thread>
#include <unistd.h>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NSemaphore.h"
#include "core/NTranslate.h"
#include "streams/NEncoding.h"

/** The system cannot be interrupted while it looks a name up, so that has a thread which nobody waits for. */
struct Lookup {
    explicit Lookup(const NString& host) : name(NToUTF8(host)) {}

    const std::string name;
    std::optional<in_addr> address;
    std::string canonicalName;
    NSemaphore hasStarted;
    NSemaphore hasEnded;
};

static void LookUp(const std::shared_ptr<Lookup>& lookup) {
    // The library stays loaded until this is destroyed at the end of the thread.
    static thread_local std::shared_ptr<Lookup> own;
    own = lookup;
    own->hasStarted.Release();

    addrinfo wanted{};
    wanted.ai_flags = AI_CANONNAME;
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(own->name.c_str(), nullptr, &wanted, &found) == 0) {
        own->address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr;
        own->canonicalName = found->ai_canonname;
        freeaddrinfo(found);
    }
    own->hasEnded.Release();
}

NNetEntity NNetEntity::ResolveName(const NString& name, const NServerWait& wait) {
    const auto lookup = std::make_shared<Lookup>(name);
    std::thread(LookUp, lookup).detach();
    lookup->hasStarted.Acquire();
    wait.Until([&](int mostMs) { return lookup->hasEnded.Await(mostMs); });
    if (!lookup->address)
        throw NException(NFormatText(NTranslate("Could not resolve network name \"{0}\"."), name), 512);
    return {.name = NString::Copy(std::string_view(lookup->canonicalName)), .address = *lookup->address};
}

NNetEntity NNetEntity::ResolveLocalHost() {
    char name[256] = {};
    if (gethostname(name, sizeof(name) - 1) != 0)
        throw NException(NTranslate("Could not resolve host network name."), 512);
    const NNetEntity unknown{.name = NString::Copy(std::string_view(name)),
                             .address = {htonl(INADDR_LOOPBACK)}};
    return NGuard(unknown, [&] { return ResolveName(unknown.name); });
}

NString NNetEntity::AddressText() const {
    char text[INET_ADDRSTRLEN];
    return NString::Copy(std::string_view(inet_ntop(AF_INET, &address, text, sizeof(text))));
}
