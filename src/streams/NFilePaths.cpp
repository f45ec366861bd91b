#include <filesystem>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

namespace {

bool EndsWith(const NString& text, const NString& end) {
    return text.Mid(text.Length() - end.Length()) == end;
}

/** True for a base that ends with "..": the name of the folder above it is unknown. */
bool IsStepUp(const NString& base) { return base == "../" || EndsWith(base, "/../"); }

}  // namespace

NString NFile::GetCurrentDirectory() {
    std::error_code error;
    return NFromUTF8(std::filesystem::current_path(error).native());
}

NString NFile::GetFullPath(NString path) {
    if (path.IsEmpty()) return path;
    if (path[0] != u'/' && path.Mid(1, 1) != ":") path = CombinePath(GetCurrentDirectory(), path);
    while (path.Length() > 1 && EndsWith(path, "/")) path.Delete(path.Length() - 1, 1);
    return path;
}

NString NFile::CombinePath(NString base, NString relative) {
    if (base.IsEmpty() || relative.IsEmpty()) return base + relative;
    if (!EndsWith(base, "/")) base += u'/';
    if (relative[0] == u'/') relative.Delete(0, 1);
    while (base.Length() > 1 && !IsStepUp(base) && (relative == ".." || relative.StartsWith("../"))) {
        relative.Delete(0, 3);
        base = base.Mid(0, base.ReverseFind(u'/', base.Length() - 2) + 1);
    }
    return base + relative;
}

NString NFile::MakeRelativePath(const NString& path, const NString& base) {
    if (path == base) return {};
    const NStringList names = path.Split(u'/'), baseNames = base.Split(u'/');
    const auto [ownNames, left] = std::ranges::mismatch(names, baseNames);
    if (ownNames == names.begin()) return path;

    NString relative;
    std::for_each(left, baseNames.end(), [&](const NString&) { relative = CombinePath(relative, ".."); });
    std::for_each(ownNames, names.end(),
                  [&](const NString& name) { relative = CombinePath(relative, name); });
    return relative;
}

NString NFile::GetPathInside(const NString& folder, const NString& name) {
    if (name.Find(u'/') >= 0 || name == "." || name == "..")
        throw NException(NFormatText(NTranslate("\"{0}\" cannot be the name of a file or folder."), name));
    return CombinePath(folder, name);
}

NString NFile::ExtractDirectory(const NString& path) {
    const int separator = path.ReverseFind(u'/');
    return separator == 0 && path.Length() > 1 ? "/" : path.Mid(0, separator);
}

NString NFile::ExtractFileName(const NString& path) { return path.Mid(path.ReverseFind(u'/') + 1); }

NString NFile::GetExtension(const NString& path) {
    const NString name = ExtractFileName(path);
    const int dot = name.ReverseFind(u'.');
    return dot < 0 ? NString() : name.Mid(dot + 1);
}

NString NFile::RemoveExtension(const NString& path) {
    const NString name = ExtractFileName(path);
    const int dot = name.ReverseFind(u'.');
    return dot < 0 ? name : name.Mid(0, dot);
}
