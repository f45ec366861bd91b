#pragma once

#include "streams/NMemoryBlock.h"
#include "streams/NStream.h"

/** Reads and writes bytes in memory. */
class NMemoryStream final : public NStream {
public:
    NMemoryStream() = default;

    /** Reads a block in place. The first write goes to a copy. */
    explicit NMemoryStream(NMemoryBlock block) : shared_(std::move(block)) {}

    void Write(NBytes bytes) override;
    NWritableBytes Read(NWritableBytes buffer) override;

    /** Places outside the data mean its nearer end. */
    void Seek(std::int64_t offset, NSeekOrigin origin = NSeekOrigin::Start) override;
    std::int64_t GetPosition() override { return static_cast<std::int64_t>(position_); }
    std::int64_t GetSize() override { return static_cast<std::int64_t>(GetBytes().size()); }
    bool IsEnd() override { return position_ == GetBytes().size(); }
    void Flush() override {}

    /** All bytes, wherever the position is. Good until the next write. */
    NBytes GetBytes() const { return own_.empty() ? shared_.Bytes() : own_; }

    /** All bytes, for keeps: later writes leave them as they are. */
    NMemoryBlock GetSharedBlock();

private:
    std::vector<std::uint8_t> own_;  // one of the two is empty
    NMemoryBlock shared_;
    std::size_t position_ = 0;
};
