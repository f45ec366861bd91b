#include "audiofile/NMPEGAudioStream.h"

#include <array>

#include "core/NInvalidContents.h"

NMPEGAudioStream::NMPEGAudioStream(NStream& system) : system_(system) {
    if (!FindPacket()) throw NInvalidContents("Invalid header in the MPEG stream.");
}

NWritableBytes NMPEGAudioStream::Read(NWritableBytes buffer) {
    while (left_ == 0)
        if (!FindPacket()) return {};
    const NWritableBytes piece = system_.Read(buffer.first(std::min(buffer.size(), left_)));
    left_ -= piece.size();
    return piece;
}

/** Goes to the data of the next audio packet. False at the end, and where the system stream is damaged. */
bool NMPEGAudioStream::FindPacket() {
    enum { PackHeader = 0xBA, AudioPacket = 0xC0 };

    const auto isStart = [](NBytes bytes) {
        return bytes.size() == 6 && bytes[0] == 0 && bytes[1] == 0 && bytes[2] == 1 && bytes[3] >= PackHeader;
    };
    std::array<std::uint8_t, 6> start;
    while (isStart(system_.ReadFully(start))) {
        left_ = start[3] == PackHeader ? 6 : start[4] << 8 | start[5];
        if (start[3] == AudioPacket) {
            SkipPacketHeader();
            return true;
        }
        system_.Seek(static_cast<std::int64_t>(left_), NSeekOrigin::Current);
    }
    return false;
}

/** Filling bytes, the size of a buffer, then one or two times. */
void NMPEGAudioStream::SkipPacketHeader() {
    std::uint8_t byte = TakeByte();
    while (byte == 0xFF) byte = TakeByte();
    if (byte >> 6 == 1) {
        TakeByte();
        byte = TakeByte();
    }
    const int timesSize = byte >> 4 == 2 ? 4 : byte >> 4 == 3 ? 9 : 0;
    for (int i = 0; i < timesSize; ++i) TakeByte();
}

std::uint8_t NMPEGAudioStream::TakeByte() {
    std::uint8_t byte = 0;
    if (left_ > 0) left_ -= system_.Read({&byte, 1}).size();
    return byte;
}
