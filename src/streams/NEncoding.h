#pragma once

#include <string>
#include <string_view>

#include "core/NString.h"

class NStream;

/** The encodings that texts have in files. */
class NEncoding {
public:
    /** Turns texts into the bytes of one encoding and back. What has no counterpart there is left out. */
    class Codec {
    public:
        virtual NString GetName() const = 0;

        /** The text that some bytes hold, up to the first 0. */
        virtual NString Decode(std::string_view bytes) const = 0;

        /** Appends the bytes of a text. */
        virtual void Encode(const NString& text, std::string& bytes) const = 0;
        std::string Encode(const NString& text) const;

        /** Reads or writes the signature that opens a file. */
        virtual void ReadHeader(NStream&) const {}
        virtual void WriteHeader(NStream&) const {}

        /** How many bytes stand before the next line feed or 0, or std::string_view::npos. */
        virtual std::size_t FindLineEnd(std::string_view bytes) const;

        /** How many bytes a line feed takes. */
        virtual std::size_t GetUnitSize() const { return 1; }

    protected:
        ~Codec() = default;
    };

    /** The codec of a name like "utf-8" or "windows-1250". The empty name stands for plain 8-bit text. */
    static const Codec& GetCodec(const NString& name);
};

std::string NToUTF8(const NString& text);
NString NFromUTF8(std::string_view bytes);

/** One byte a character: letters without their accents, else the low 8 bits. */
std::string NToASCII(const NString& text);
