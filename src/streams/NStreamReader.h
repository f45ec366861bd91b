#pragma once

#include <vector>

#include "streams/NEncoding.h"
#include "streams/NStream.h"

/** Reads a stream line by line. */
class NStreamReader {
public:
    /** Reads `pieceSize` bytes ahead at most: with 1, what follows a line stays in the stream. */
    NStreamReader(NStream& stream, const NEncoding::Codec& codec, std::size_t pieceSize = 1024)
        : stream_(stream), codec_(&codec), piece_(pieceSize) {}

    /** Takes effect with the next line. */
    void SetCodec(const NEncoding::Codec& codec) { codec_ = &codec; }

    /** Reads the next line, without its line end. False at the end of the stream. */
    bool ReadLine(NString& line) {
        std::size_t searched = 0;
        do {
            const std::size_t length = codec_->FindLineEnd(Unread().substr(searched));
            if (length != std::string_view::npos) {
                line = Take(searched + length);
                position_ += codec_->GetUnitSize();
                return true;
            }
            searched = Unread().size() / codec_->GetUnitSize() * codec_->GetUnitSize();
        } while (ReadPiece());

        line = Take(Unread().size());
        return !line.IsEmpty();
    }

private:
    std::string_view Unread() const { return std::string_view(bytes_).substr(position_); }

    bool ReadPiece() {
        bytes_.erase(0, std::exchange(position_, 0));
        const NBytes piece = stream_.Read(piece_);
        bytes_ += NCharactersOf(piece);
        return !piece.empty();
    }

    NString Take(std::size_t length) {
        const std::string_view bytes = Unread().substr(0, length);
        NString line = codec_->Decode(bytes);
        if (bytes.find('\r') != std::string_view::npos) line.Replace(u'\r', "");
        position_ += length;
        return line;
    }

    NStream& stream_;
    const NEncoding::Codec* codec_;
    std::vector<std::uint8_t> piece_;
    std::string bytes_;  // read from the stream; those before `position_` are used
    std::size_t position_ = 0;
};
