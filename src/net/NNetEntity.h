#pragma once

#include <netinet/in.h>

#include "core/NString.h"
#include "net/NServerWait.h"

/** A host on the network. */
struct NNetEntity {
    NString name;
    in_addr address{};  // IPv4

    /** Finds a host by its name, or by its address such as "192.0.2.7". Throws when there is none. */
    static NNetEntity ResolveName(const NString& name, const NServerWait& wait = {});
    /** This machine. Where the network does not know its name, it has the address 127.0.0.1. */
    static NNetEntity ResolveLocalHost();

    /** "192.0.2.7" */
    NString AddressText() const;
};
