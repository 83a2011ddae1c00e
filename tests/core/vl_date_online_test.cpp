#include "core/vl_date_online.h"

#include "core/singleton.h"
#include "core/time_util.h"
#include "engine/platform/application.h"
#include "engine/platform/http.h"
#include "engine/platform/settings.h"
#include "support/expect_log.h"
#include "support/scene_test.h"
#include "support/zoned_clock.h"

namespace {

constexpr int64_t DaySeconds = 86400;
constexpr int64_t Now = 1704139200;  // 2024-01-01 20:00 UTC

// Responds by URL; an unknown URL is unreachable.
struct FakeHttp : HttpClient {
    void Send(const HttpRequest& request, Delegate<void(const HttpResponse&)> done) override {
        asked += request.url + " ";
        timeout = request.timeout;
        waiting.push_back({request.url, done});
    }
    void Poll() override {
        for (const auto& [url, done] : std::exchange(waiting, {})) {
            const auto known = responses.find(url);
            done(known == responses.end() ? HttpResponse{0, "", "unreachable"} : known->second);
        }
    }
    std::map<std::string, HttpResponse> responses;
    std::vector<std::pair<std::string, Delegate<void(const HttpResponse&)>>> waiting;
    std::string asked;
    double timeout = 0;
};

struct TimeListener : Object {
    void Succeed(double time) { calls += "success " + std::to_string(int64_t(time)) + " "; }
    void Fail() { calls += "failure "; }
    std::string calls;
};

class DateOnlineTest : public SceneTest {
protected:
    DateOnlineTest() {
        FreeSingletons();
        SetHttp(std::unique_ptr<HttpClient>(http));
        for (const char* number : {"1", "2", "3", "4"}) ServiceSettings().Set("time.url" + std::string(number), number);
        VLDateOnline::AddSuccessListener({&listener, &TimeListener::Succeed});
        VLDateOnline::AddSuccessListener({&listener, &TimeListener::Succeed});
        VLDateOnline::AddFailureListener({&listener, &TimeListener::Fail});
    }
    ~DateOnlineTest() override {
        for (const char* number : {"1", "2", "3", "4"}) ServiceSettings().Delete("time.url" + std::string(number));
        SetHttp(MakeOfflineClient());
        FreeSingletons();
    }
    static HttpResponse Good(const std::string& time) { return {200, "{\"servertimestamp\":" + time + "}", ""}; }

    FakeHttp* http = new FakeHttp;
    const ZonedClock clock{Now - 500 * DaySeconds};  // the device clock is far off
    TimeListener listener;
};

TEST_F(DateOnlineTest, SkipsServersWithInvalidResponses) {
    http->responses = {{"3", Good("\"1704139200000\"")}, {"4", Good("1")}};
    const HttpResponse invalidResponses[] = {{200, "", ""},       {500, Good("1704139200000").body, ""},
                                             {200, "<html>", ""}, {200, "[]", ""},
                                             Good("0"),           Good("-5"),
                                             Good("7"),           Good("1e300"),
                                             Good("null")};
    for (const HttpResponse& invalid : invalidResponses) {
        http->responses["1"] = http->responses["2"] = invalid;
        http->asked.clear();
        listener.calls.clear();
        VLDateOnline::UpdateServerTime(5);
        VLDateOnline::UpdateServerTime(9);  // ignored: a fetch is in progress
        EXPECT_TRUE(VLDateOnline::IsUpdating());
        RunFrames(5);
        EXPECT_TRUE(http->asked == "1 2 3 " || http->asked == "2 1 3 ") << http->asked;
        EXPECT_EQ(http->timeout, 5);
        EXPECT_EQ(listener.calls, "success 1704139200 ") << invalid.body;
        EXPECT_FALSE(VLDateOnline::IsUpdating());
    }
}

TEST_F(DateOnlineTest, FallsBackToTheDeviceWhenAllServersFail) {
    VLDateOnline::UpdateServerTime(0);
    RunFrames(10);
    EXPECT_EQ(http->timeout, 20);
    EXPECT_EQ(listener.calls, "failure ");
    EXPECT_FALSE(VLDateOnline::IsUpdated() || VLDateOnline::IsUpdating());
    EXPECT_EQ(UtcTimeUtil::Now(), TimeUtil::Now());
    EXPECT_EQ(UtcTimeUtil::GetTodayZeroByZone(8), TimeUtil::Today());
    EXPECT_EQ(VLDateOnline::ServerDate(), VLDate::Timestamp());
    EXPECT_TRUE(Logged("server date is not updated!"));
}

TEST_F(DateOnlineTest, CannotBeMovedByThePlayer) {
    http->responses = {{"1", Good("1704139200000")}, {"2", Good("1704139200000")}};
    VLDateOnline::UpdateServerTime(20);
    RunFrames(2);
    clock->utcMilliseconds += 3 * DaySeconds * 1000;
    EXPECT_EQ(UtcTimeUtil::Now(), Now);
    clock->Advance(60);
    EXPECT_EQ(UtcTimeUtil::Now(), Now + 60);

    EXPECT_EQ(UtcTimeUtil::GetTodayZeroByZone(8), Now - 4 * 3600);
    EXPECT_EQ(UtcTimeUtil::GetTomorrowZeroByZone(8), Now + 20 * 3600);
    for (int zone : {0, 13, -13}) EXPECT_EQ(UtcTimeUtil::GetTodayZeroByZone(zone), Now - 20 * 3600);
    EXPECT_EQ(UtcTimeUtil::GetTodayZeroDateTimeByZone(8).tm_wday, 2);
    EXPECT_EQ(UtcTimeUtil::GetTodayZeroDateTimeByZone(8).tm_hour, 4);
}

TEST_F(DateOnlineTest, TakesTheDevicesClockWhenThereIsNoServer) {
    for (const char* number : {"1", "2", "3", "4"}) ServiceSettings().Delete("time.url" + std::string(number));
    VLDateOnline::UpdateServerTime(20);
    EXPECT_FALSE(VLDateOnline::IsUpdated());
    RunFrames(1);
    EXPECT_TRUE(VLDateOnline::IsUpdated());
    clock->utcMilliseconds += DaySeconds * 1000;
    EXPECT_EQ(UtcTimeUtil::Now(), Now - 500 * DaySeconds);
}

TEST_F(DateOnlineTest, NeverFallsBackToTheDeviceWhileAServerIsSet) {
    ServiceSettings().Delete("time.url4");
    VLDateOnline::UpdateServerTime(20);
    RunFrames(6);
    EXPECT_FALSE(VLDateOnline::IsUpdated());
    EXPECT_EQ(listener.calls, "failure ");
}

TEST_F(DateOnlineTest, TheStandInFailsOnRequestAndListenersCanLeave) {
    for (const char* number : {"1", "2", "3", "4"}) ServiceSettings().Delete("time.url" + std::string(number));
    VLDateOnline::RemoveSuccessListener({&listener, &TimeListener::Succeed});
    for (const auto& [option, isUpdated] : {std::pair{"failed", false}, {"answered", true}}) {
        SetServiceOption("time", option);
        VLDateOnline::UpdateServerTime(20);
        RunFrames(2);
        EXPECT_EQ(VLDateOnline::IsUpdated(), isUpdated);
    }
    EXPECT_EQ(listener.calls, "failure ");
}

}  // namespace
