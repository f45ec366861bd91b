#include "benchmarks/Comparison.h"

#include <cstdio>
#include <malloc.h>
#include <vector>

static std::vector<void (*)()>& Groups() {
    static std::vector<void (*)()> groups;
    return groups;
}

BenchmarkGroup::BenchmarkGroup(void (*run)()) { Groups().push_back(run); }

void PrintComparison(const char* what, int size, const char* peer, double ourNs, double peerNs,
                     double ratio) {
    std::printf("%-30s %8d %12.1f   %-21s %12.1f %7.2f\n", what, size, ourNs, peer, peerNs, ratio);
    std::fflush(stdout);
}

int main() {
    mallopt(M_MMAP_MAX, 0);  // freed memory stays at hand, so that no result depends on the system's pages
    mallopt(M_TRIM_THRESHOLD, -1);
    std::printf("%-30s %8s %12s   %-21s %12s %7s\n", "what", "size", "ours, ns", "peer", "its ns", "ratio");
    for (const auto run : Groups()) run();
}
