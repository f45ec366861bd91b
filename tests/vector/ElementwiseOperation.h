#pragma once

#include <gtest/gtest.h>
#include <span>

#include "tests/vector/FramedArray.h"
#include "tests/vector/VectorLevels.h"
#include "vector/VectorStatus.h"

/** An operation on arrays that treats each element alone. Those that it does not need are ignored. */
template <class T> struct ElementwiseOperation {
    const char* name;
    T result;  // of a = -3, b = 5 and a destination of -7
    VectorStatus (*run)(T* destination, const T* a, const T* b, int count);
};

template <class T> T RunAlone(const ElementwiseOperation<T>& operation, T a, T b, T destination) {
    EXPECT_EQ(operation.run(&destination, &a, &b, 1), VectorSuccess);
    return destination;
}

/** Any length at any address and level gives what each element gives alone, and touches nothing else. */
template <class T> void ExpectSameEverywhere(const ElementwiseOperation<T>& operation) {
    constexpr int longest = 70;
    std::vector<T> a, b, before, after;
    for (int i = 0; i < longest; ++i) {
        a.push_back(T(i * 37 % 71 - 35) / 8);
        b.push_back(T(i * 11 % 73 - 36) / 16);
        before.push_back(T(i * 29 % 79 - 39) / 4);
        after.push_back(RunAlone(operation, a[i], b[i], before[i]));
    }
    for (int offset = 0; offset < 16; ++offset)
        for (int count = 1; count <= longest; ++count) {
            const auto first = [=](const std::vector<T>& all) {
                return std::vector(all.begin(), all.begin() + count);
            };
            FramedArray<T> x(offset, first(a)), y(15 - offset, first(b)),
                destination(offset * 7 % 16, first(before));
            ASSERT_EQ(operation.run(destination.Data(), x.Data(), y.Data(), count), VectorSuccess);
            ASSERT_EQ(destination.Values(), first(after)) << offset << " bytes off, length " << count;
            ASSERT_TRUE(destination.IsFrameWhole()) << offset << " bytes off, length " << count;
        }
}

template <class T> void ExpectRefusals(const ElementwiseOperation<T>& operation) {
    T a = 1, b = 2, destination = 3;
    EXPECT_EQ(operation.run(nullptr, nullptr, nullptr, 0), VectorNullPointer);
    EXPECT_EQ(operation.run(&destination, &a, &b, 0), VectorBadLength);
    EXPECT_EQ(operation.run(&destination, &a, &b, -1), VectorBadLength);
    EXPECT_EQ(destination, 3);
}

template <class T, std::size_t Count> void Check(const ElementwiseOperation<T> (&operations)[Count]) {
    for (const NVectorLevel level : VectorLevels())
        for (const auto& operation : operations) {
            SCOPED_TRACE(operation.name);
            const ScopedVectorLevel scope(level);
            EXPECT_EQ(RunAlone<T>(operation, -3, 5, -7), operation.result);
            ExpectSameEverywhere(operation);
            ExpectRefusals(operation);
        }
}
