#pragma once

#include "core/NSortedByName.h"
#include "core/NStringList.h"

/** Finds the parameters that saved settings name, also where older versions had other names for them. */
class NParameterMatcher {
public:
    /** The names in the order of the parameters. */
    explicit NParameterMatcher(NStringList ids);

    /** The parameter of exactly this name, whatever its capitals, or -1. */
    int Find(const NString& id) const { return Find(exact_, id); }

    /** The most similar one when there is none of the name. Always a parameter. */
    int Match(NString id) const;
    const NString& NameOf(int index) const { return ids_[index]; }

private:
    using Places = NSortedByName<int>;
    static int Find(const Places& places, const NString& id);

    NStringList ids_;
    Places exact_;
    Places simplified_;
};
