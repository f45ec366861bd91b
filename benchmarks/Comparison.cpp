#include "benchmarks/Comparison.h"

#include <cstdio>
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
    std::printf("%-30s %8s %12s   %-21s %12s %7s\n", "what", "size", "ours, ns", "peer", "its ns", "ratio");
    for (const auto run : Groups()) run();
}
