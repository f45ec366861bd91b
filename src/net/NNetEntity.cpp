#include "net/NNetEntity.h"

#include <arpa/inet.h>
#include <memory>
#include <netdb.h>
#include <unistd.h>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NEncoding.h"

/** The system looks a name up on a thread of its own, which cannot be interrupted. */
struct Lookup {
    explicit Lookup(const NString& host) : name(NToUTF8(host)) {
        wanted.ai_flags = AI_CANONNAME;
        wanted.ai_family = AF_INET;
        wanted.ai_socktype = SOCK_STREAM;
        request.ar_name = name.c_str();
        request.ar_request = &wanted;
    }
    ~Lookup() {
        if (request.ar_result) freeaddrinfo(request.ar_result);
    }
    Lookup(const Lookup&) = delete;

    const std::string name;
    addrinfo wanted{};
    gaicb request{};
};

static bool AwaitEnd(gaicb* request, int mostMs) {
    const timespec most = {.tv_sec = 0, .tv_nsec = mostMs * 1'000'000};
    gai_suspend(&request, 1, &most);
    return gai_error(request) != EAI_INPROGRESS;
}

NNetEntity NNetEntity::ResolveName(const NString& name, const NServerWait& wait) {
    auto* const running = new Lookup(name);  // keeps all this when nobody waits for it any more
    gaicb* request = &running->request;
    const bool isStarted = getaddrinfo_a(GAI_NOWAIT, &request, 1, nullptr) == 0;
    if (isStarted) wait.Until([&](int mostMs) { return AwaitEnd(request, mostMs); });

    const std::unique_ptr<Lookup> lookup(running);
    const addrinfo* const found = request->ar_result;
    if (!found)
        throw NException(NFormatText(NTranslate("Could not resolve network name \"{0}\"."), name), 512);
    return {.name = NString::Copy(std::string_view(found->ai_canonname)),
            .address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr};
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
