#pragma once

#include <csignal>
#include <sys/resource.h>

/** Stands in for a full disk. */
class FileSizeLimit {
public:
    explicit FileSizeLimit(rlim_t size) {
        getrlimit(RLIMIT_FSIZE, &oldLimit_);
        const rlimit limit{.rlim_cur = size, .rlim_max = oldLimit_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FileSizeLimit() {
        setrlimit(RLIMIT_FSIZE, &oldLimit_);
        std::signal(SIGXFSZ, oldHandler_);
    }

private:
    rlimit oldLimit_;
    void (*oldHandler_)(int) = std::signal(SIGXFSZ, SIG_IGN);
};
