#include <gtest/gtest.h>

#include "core/NAttachments.h"
#include "core/NObjectHolder.h"

namespace {

struct Counted : NObject {
    explicit Counted(int& alive) : alive_(alive) { ++alive_; }
    ~Counted() override { --alive_; }
    int& alive_;
};

struct Other : Counted {
    using Counted::Counted;
};

}  // namespace

TEST(NObjectHolder, DeletesOnlyWhatItOwns) {
    int alive = 0;
    Counted ours(alive);
    NObjectHolder<NObject> holder = std::make_unique<Counted>(alive);
    EXPECT_EQ(alive, 2);
    holder = &ours;
    EXPECT_EQ(alive, 1);
    EXPECT_EQ(holder.Get(), &ours);
    holder = {};
    EXPECT_EQ(alive, 1);
}

TEST(NAttachments, HoldOneObjectOfEachType) {
    int alive = 0;
    NAttachments attachments;
    Other& other = attachments.Attach(std::make_unique<Other>(alive));
    EXPECT_EQ(attachments.Find<Other>(), &other);
    attachments.Attach(std::make_unique<Other>(alive));
    EXPECT_EQ(alive, 1);
    attachments.Remove<Other>();
    EXPECT_EQ(attachments.Find<Other>(), nullptr);
    EXPECT_EQ(alive, 0);
}
