#pragma once

#include "streams/NStream.h"

/** Reads the first audio stream of an MPEG-1 system stream, in which video and audio take turns. */
class NMPEGAudioStream final : public NStream {
public:
    /** Throws when there is none. */
    explicit NMPEGAudioStream(NStream& system);

    NWritableBytes Read(NWritableBytes buffer) override;

private:
    bool FindPacket();
    void SkipPacketHeader();
    std::uint8_t TakeByte();

    NStream& system_;
    std::size_t left_ = 0;  // bytes of the packet that is being read
};
