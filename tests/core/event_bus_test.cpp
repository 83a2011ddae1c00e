#include "core/event_bus.h"

#include <gtest/gtest.h>

#include <memory>
#include <thread>

namespace {

constexpr auto Id = EventDefine::ANewDay;

struct Listener : Object {
    void Count() { calls++; }
    void Leave() {
        calls++;
        EnumEvent::UnRegister(Id, {this, &Listener::Leave});
    }
    void Bring() {
        calls++;
        if (other) EnumEvent::Register(Id, {other, &Listener::Count});
    }
    void Take(int value) { calls += value; }
    int calls = 0;
    Listener* other = nullptr;
};

class EventBusTest : public testing::Test {
    void SetUp() override { FreeSingletons(); }
};

TEST_F(EventBusTest, CallsEachRegistrationAndUnregistersAllAtOnce) {
    Listener listener;
    const EnumEvent::Handler count{&listener, &Listener::Count};
    EXPECT_FALSE(EnumEvent::Dispatch(Id));
    EXPECT_FALSE(EnumEvent::UnRegister(Id, count));
    EXPECT_FALSE(EnumEvent::Register(Id, {}));
    EnumEvent::Register(Id, count);
    EnumEvent::Register(Id, count);
    EXPECT_TRUE(EnumEvent::Dispatch(Id));
    EXPECT_EQ(listener.calls, 2);
    EXPECT_TRUE(EnumEvent::UnRegister(Id, count));
    EXPECT_TRUE(EnumEvent::Dispatch(Id));
    EXPECT_EQ(listener.calls, 2);
}

TEST_F(EventBusTest, DispatchesToASnapshotOfTheListeners) {
    Listener leaving, bringing, after;
    bringing.other = &after;
    EnumEvent::Register(Id, {&leaving, &Listener::Leave});
    EnumEvent::Register(Id, {&bringing, &Listener::Bring});
    EnumEvent::Dispatch(Id);
    EXPECT_EQ(after.calls, 0);
    bringing.other = nullptr;
    EnumEvent::Dispatch(Id);
    EXPECT_EQ(leaving.calls, 1);
    EXPECT_EQ(bringing.calls, 2);
    EXPECT_EQ(after.calls, 1);
}

TEST_F(EventBusTest, BusesAreIndependentAndSkipDestroyedListeners) {
    auto gone = std::make_unique<Listener>();
    Listener listener;
    EnumEventIntParam::Register(Id, {gone.get(), &Listener::Take});
    EnumEventIntParam::Register(Id, {&listener, &Listener::Take});
    gone.reset();
    EXPECT_FALSE(EnumEvent::Dispatch(Id));
    EXPECT_TRUE(EnumEventIntParam::Dispatch(Id, 7));
    EXPECT_EQ(listener.calls, 7);

    std::string key;
    EnumEventParams::Register(Id, {&listener, [&](const std::any& object) {
                                       if (auto* text = std::any_cast<std::string>(&object)) key += *text;
                                   }});
    EnumEventParams::Dispatch(Id, std::string("Common/bg_026.bytes"));
    EnumEventParams::Dispatch(Id, 5);
    EXPECT_EQ(key, "Common/bg_026.bytes");
}

struct Manager : Singleton<Manager> {
    Manager() { ++made; }
    static inline std::atomic<int> made = 0;
};

TEST_F(EventBusTest, MakesAManagerOnceUntilItIsFreed) {
    Manager* seen[2];
    std::thread other([&] { seen[0] = &Manager::Instance(); });
    other.join();
    seen[1] = &Manager::Instance();
    EXPECT_EQ(seen[0], seen[1]);
    EXPECT_EQ(Manager::made, 1);
    Manager::Free();
    Manager::Instance();
    EXPECT_EQ(Manager::made, 2);
}

}  // namespace
