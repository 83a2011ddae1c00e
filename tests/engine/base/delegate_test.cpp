#include "engine/base/delegate.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "support/expect_log.h"

namespace {

std::string Heard;

struct Base : Object {
    virtual void Hear(int value) { Heard += name + std::to_string(value) + " "; }
    void Other(int) {}
    std::string name = "a";
};
struct Derived : Base {
    void Hear(int value) override { Heard += "derived" + std::to_string(value) + " "; }
};

TEST(Ref, IsNullOnceItsObjectIsDestroyed) {
    auto object = std::make_unique<Derived>();
    const Ref<Derived> ref = object.get();
    const Ref<Base> base = ref;
    EXPECT_TRUE(base == ref);
    object.reset();
    auto next = std::make_unique<Derived>();  // takes the same slot
    EXPECT_FALSE(ref);
    EXPECT_FALSE(base);
    StopAtDeadReference = false;
    EXPECT_THROW(ref->Hear(1), DeadReference);
    Guarded([&] { base->Hear(1); });
    StopAtDeadReference = true;
    EXPECT_TRUE(Logged("used an object that has gone"));
}

TEST(Delegate, IsEqualByTargetAndMethod) {
    Derived one, two;
    const Delegate<void(int)> hear(&one, &Base::Hear);
    EXPECT_EQ(hear, Delegate<void(int)>(&one, &Base::Hear));
    EXPECT_FALSE(hear == Delegate<void(int)>(&two, &Base::Hear));
    EXPECT_FALSE(hear == Delegate<void(int)>(&one, &Base::Other));
    const auto closure = [](int) {};
    const Delegate<void(int)> first(closure), copy = first;
    EXPECT_EQ(first, copy);
    EXPECT_FALSE(first == Delegate<void(int)>(closure));
}

TEST(Listeners, CallASnapshotAndSkipDestroyedOwners) {
    Heard.clear();
    Listeners<int> list;
    auto shortLived = std::make_unique<Base>();
    Derived second;
    Base last;
    last.name = "last";
    list.Add({&second, [&](int) {
                  shortLived.reset();
                  list.Add({&last, &Base::Hear});
              }});
    list.Add({shortLived.get(), &Base::Hear});
    list.Add({&second, &Base::Hear});
    list.Add({&second, &Base::Hear});
    list(1);
    EXPECT_EQ(Heard, "derived1 derived1 ");
    EXPECT_TRUE(list.Remove({&second, &Base::Hear}));
    Heard.clear();
    list(2);
    EXPECT_EQ(Heard, "derived2 last2 ");
    EXPECT_EQ(list.RemoveAll({&last, &Base::Hear}), 2u);
    EXPECT_EQ(list.Size(), 2u);  // the closure and one of `second`; the dead listener was dropped by Add
}

}  // namespace
