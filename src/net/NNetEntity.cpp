#include "net/NNetEntity.h"

#include <arpa/inet.h>
#include <memory>
#include <netdb.h>
#include <unistd.h>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NEncoding.h"

NNetEntity NNetEntity::ResolveName(const NString& name) {
    addrinfo wanted{};
    wanted.ai_flags = AI_CANONNAME;
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(NToUTF8(name).c_str(), nullptr, &wanted, &found) != 0)
        throw NException(NFormatText(NTranslate("Could not resolve network name \"{0}\"."), name), 512);

    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> owner(found, &freeaddrinfo);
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
