#include "foundation/in_app_event.h"

#include <gtest/gtest.h>

#include "core/event_bus.h"
#include "support/expect_log.h"

namespace {

TEST(InAppEvent, LinksNameARoomOrAnEvent) {
    std::string told;
    EnumEvent::Register(EventDefine::EventKeyNewRoom, [&] { told += "room "; });
    EnumEvent::Register(EventDefine::EventKeyNewEvent, [&] { told += "event "; });
    const struct {
        const char *link, *room, *event, *told;
    } cases[] = {
        {"varnelorbnestdecor://event?event=treasure&room=wine_room", "wine_room", "treasure", "room event "},
        {"VarnelOrbNestDecor://Event?room=a%20b&x=1&room=c=d&y", "a%20b", "", "room "},
        {"varnelorbnestdecor://event?room=", "", "", "room "},
        {"varnelorbnestdecor://event?foo=1&Room=x", "", "", ""},
        {"varnelorbnestdecor://event", "", "", ""},
        {"varnelorbnestdecor://shop?room=x", "", "", ""},
        {"https://event?room=x", "", "", ""},
        {"", "", "", ""},
    };
    for (const auto& wanted : cases) {
        InAppEvent::Free();
        told.clear();
        InAppEvent::OnHandleEventDeepLink(wanted.link);
        EXPECT_EQ(InAppEvent::Instance().EventRoom, wanted.room) << wanted.link;
        EXPECT_EQ(InAppEvent::Instance().EventName, wanted.event) << wanted.link;
        EXPECT_EQ(told, wanted.told) << wanted.link;
    }
    InAppEvent::OnHandleEventDeepLink("event?room=x");
    EXPECT_TRUE(Logged("Invalid URL format: "));
    FreeSingletons();
}

}  // namespace
