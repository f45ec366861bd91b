#pragma once

#include <string>
#include <string_view>

#include "core/NString.h"

class NStream;

/** The encodings that texts have in files. */
class NEncoding {
public:
    /** Encodes and decodes texts. Characters that the encoding does not have are left out. */
    class Codec {
    public:
        virtual NString GetName() const = 0;

        /** Decodes up to the first zero byte. */
        virtual NString Decode(std::string_view bytes) const = 0;

        /** Appends the bytes of a text. */
        virtual void Encode(const NString& text, std::string& bytes) const = 0;
        std::string Encode(const NString& text) const;

        /** Reads or writes the byte order mark that a file begins with. */
        virtual void ReadHeader(NStream&) const {}
        virtual void WriteHeader(NStream&) const {}

        /** The offset of the first line feed or zero, or std::string_view::npos. */
        virtual std::size_t FindLineEnd(std::string_view bytes) const;

        /** The size of a code unit in bytes. */
        virtual std::size_t GetUnitSize() const { return 1; }

    protected:
        ~Codec() = default;
    };

    /** The codec for a name like "utf-8" or "windows-1250". An empty name means plain 8-bit text. */
    static const Codec& GetCodec(const NString& name);
};

std::string NToUTF8(const NString& text);
NString NFromUTF8(std::string_view bytes);

/** One byte for each character: letters without their accents, else the low 8 bits. */
std::string NToASCII(const NString& text);
