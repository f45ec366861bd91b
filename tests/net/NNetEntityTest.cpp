#include <gtest/gtest.h>

#include "net/NNetEntity.h"
#include "tests/Texts.h"

TEST(NNetEntity, FindsHosts) {
    EXPECT_EQ(NNetEntity::ResolveName("192.0.2.7").AddressText(), "192.0.2.7");
    EXPECT_EQ(NNetEntity::ResolveName("localhost").AddressText(), "127.0.0.1");
    const NNetEntity own = NNetEntity::ResolveLocalHost();
    EXPECT_FALSE(own.name.IsEmpty());
    EXPECT_NE(own.AddressText(), "0.0.0.0");
}
