#pragma once

#include "gui/core/NWindows.h"

/** Shows one cursor over all controls as long as it exists, or their own ones again. */
class NForcedCursor {
public:
    explicit NForcedCursor(std::optional<NStdCursor> cursor) { NWindows::Get().ForceCursor(cursor); }
    NForcedCursor(const NForcedCursor&) = delete;
    ~NForcedCursor() { NWindows::Get().ForceCursor(before_); }

private:
    const std::optional<NStdCursor> before_ = NWindows::Get().GetForcedCursor();
};
