#pragma once

#include "core/NObject.h"
#include "core/NString.h"
#include "streams/NBytes.h"

enum class NSeekOrigin { Start, Current, End };

/**
 * A sequence of bytes to read or write: a file, memory, a connection, or a filter over another stream.
 * Texts are in UTF-8. Services that a kind of stream does not have throw.
 */
class NStream : public NObject {
public:
    virtual void Write(NBytes bytes);

    /** Reads what is available, up to the size of the buffer. Returns the filled part; empty at the end. */
    virtual NWritableBytes Read(NWritableBytes buffer);

    /** Streams that only read can only seek forwards. */
    virtual void Seek(std::int64_t offset, NSeekOrigin origin = NSeekOrigin::Start);
    virtual std::int64_t GetPosition();
    virtual std::int64_t GetSize();
    virtual bool IsEnd();
    virtual bool IsOpen() { return true; }

    virtual void Flush();

    /** Ends the data at the current position. */
    virtual void Truncate();

    /** The stream that this one writes to or reads from. */
    virtual NStream& GetSubstream();

    /** Reads until the buffer is full or the data ends. Returns the filled part. */
    NWritableBytes ReadFully(NWritableBytes buffer);
    /** Fills the whole buffer, or throws when the data ends before. */
    void ReadExactly(NWritableBytes buffer);

    /** Reads the next line, without its line end. False at the end of the data. */
    bool ReadTextLine(NString& line);
    /** The next line, without its line end. Throws at the end of the data. */
    NString LoadLine();

    /** The rest as text. Control characters are dropped, except for tabs and line feeds. */
    NString ReadAllText();

    /** The rest as hexadecimal digits, two for each byte. */
    NString ReadAllHex();

    /** Writes the rest to another stream. */
    void CopyTo(NStream& target);

    /** Lines end with a line feed. */
    void WriteString(const NString& text);
    void WriteLine(const NString& text);
    void WritePadding(std::int64_t zeros);

    [[noreturn]] static void ThrowReadError();

protected:
    [[noreturn]] static void ThrowNotImplemented(const NString& service);
};
