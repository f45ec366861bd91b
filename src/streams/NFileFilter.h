#pragma once

#include "core/NStringList.h"

/** A kind of files, known by extensions, which are held without the dot. Without any it means all files. */
struct NFileFilter {
    NString name;
    NStringList extensions;

    bool Accepts(const NString& extension) const {
        const auto isSame = [&](const NString& own) { return own.EqualsNoCase(extension); };
        return extensions.IsEmpty() || std::ranges::any_of(extensions, isSame);
    }

    NString GetFirstExtension() const { return extensions.IsEmpty() ? NString() : extensions[0]; }

    /** The extension that all files have which some filters accept, or none. */
    static NString GetOnlyExtension(const NList<NFileFilter>& filters) {
        const bool isOnly = filters.Count() == 1 && filters[0].extensions.Count() == 1;
        return isOnly ? filters[0].extensions[0] : NString();
    }

    /** The first extension that any of some filters has. */
    static NString GetDefaultExtension(const NList<NFileFilter>& filters) {
        for (const NFileFilter& filter : filters)
            if (!filter.extensions.IsEmpty()) return filter.extensions[0];
        return {};
    }
};
