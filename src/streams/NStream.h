#pragma once

#include "core/NObject.h"
#include "core/NString.h"
#include "streams/NBytes.h"

enum class NSeekOrigin { Start, Current, End };

/**
 * Bytes that come or go one after the other: a file, memory, a connection, or what one stream makes of
 * another. Each kind does what its medium can; every other service throws.
 */
class NStream : public NObject {
public:
    virtual void Write(NBytes bytes);

    /** Reads what is at hand and fits. Returns the part of the buffer that it filled: none at the end. */
    virtual NWritableBytes Read(NWritableBytes buffer);

    /** Where a stream can only be read, this reads on to the place. */
    virtual void Seek(std::int64_t offset, NSeekOrigin origin = NSeekOrigin::Start);
    virtual std::int64_t GetPosition();
    virtual std::int64_t GetSize();
    virtual bool IsEnd();
    virtual bool IsOpen() { return true; }

    virtual void Flush();

    /** Cuts off what follows the position. */
    virtual void Truncate();

    /** The stream that this one writes to or reads from. */
    virtual NStream& GetSubstream();

    /** Fills the buffer in as many reads as it takes. Returns less only where the data ends. */
    NWritableBytes ReadFully(NWritableBytes buffer);
    /** The same, but throws where the data ends. */
    void ReadExactly(NWritableBytes buffer);

    /** The next line, without its end. False when there is none. Bytes are read as characters, signed. */
    bool ReadTextLine(NString& line);
    /** The same, but throws when there is none. */
    NString LoadLine();

    /** All that follows, as text without control characters but for tabs and line feeds. */
    NString ReadAllText();

    /** The same as hexadecimal digits, two for each byte. */
    NString ReadAllHex();

    /** Writes all that follows to another stream. */
    void CopyTo(NStream& target);

    /** Texts are written as UTF-8, lines end with a line feed. */
    void WriteString(const NString& text);
    void WriteLine(const NString& text);
    void WritePadding(std::int64_t zeros);

    [[noreturn]] static void ThrowReadError();

protected:
    [[noreturn]] static void ThrowNotImplemented(const NString& service);
};
