#include <gtest/gtest.h>
#include <memory>

#include "core/NSortedByName.h"
#include "core/NStringList.h"
#include "tests/Texts.h"

TEST(NList, InsertsAndMovesWithinItsEnds) {
    NList<int> list{1, 2, 3};
    EXPECT_EQ(list.InsertAt(99, 4), 3);
    EXPECT_EQ(list.InsertAt(-1, 0), 0);
    list.Move(0, 99);
    list.Move(3, 1);
    EXPECT_EQ(list, (NList<int>{1, 4, 2, 3, 0}));

    NList<int> empty;
    empty.Move(0, 1);
    empty.AppendAll(std::move(list));
    EXPECT_EQ(empty.Count(), 5);
    EXPECT_TRUE(list.IsEmpty());
}

TEST(NList, RefusesIndicesOutside) {
    NList<std::unique_ptr<int>> list;
    list.Add(std::make_unique<int>(7));
    for (const int index : {-1, 1})
        EXPECT_EQ(MessageOf([&] { list.RemoveAt(index); }), "Index out of range.");
    EXPECT_EQ(*list.Take(0), 7);
    EXPECT_EQ(MessageOf([&] { list[0]; }), "Index out of range.");
}

TEST(NStringList, SortsAndFindsNames) {
    NStringList names{"b", "A", u"\u00C1b", "a"};
    names.Sort();
    EXPECT_EQ(names, (NStringList{"A", "a", u"\u00C1b", "b"}));
    EXPECT_EQ(names.FindSorted("AB"), 2);
    EXPECT_EQ(names.FindSorted("c"), -1);
    EXPECT_EQ(NStringList().FindSorted("a"), -1);
    EXPECT_EQ(names.InsertSorted("AB"), 2);
    EXPECT_EQ(names.InsertSorted("c"), 5);
}

TEST(NSortedByName, FindsValuesByTheirNames) {
    NSortedByName<int> values({{"b", 1}, {"a", 2}, {"B", 3}});
    EXPECT_EQ(*values.Find("b"), 3);
    values.Remove("b");
    EXPECT_EQ(values.Find("b"), nullptr);
    values.Set("A", 4);
    values.Set("c", 5);
    EXPECT_EQ(*values.Find("a"), 4);
    values.Remove("C");
    EXPECT_EQ(values.Find("c"), nullptr);
    EXPECT_EQ(values.Find("aa"), nullptr);
}
