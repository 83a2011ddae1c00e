#include "engine/platform/http.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "support/http_server.h"

namespace {

HttpResponse Ask(HttpClient& client, const HttpRequest& request) {
    std::optional<HttpResponse> answer;
    client.Send(request, [&](const HttpResponse& a) { answer = a; });
    EXPECT_FALSE(answer) << "an answer never comes inside the call";
    for (int i = 0; i < 5000 && !answer; i++) {
        client.Poll();
        usleep(1000);
    }
    return answer.value_or(HttpResponse{});
}

TEST(Http, TellsAnswersFromErrorsAndSilence) {
    const auto client = MakeHttpClient();
    std::string closed;
    {
        HttpServer server(
            {"HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello", "HTTP/1.1 404 Gone\r\nContent-Length: 2\r\n\r\nno"});
        const HttpResponse good = Ask(*client, {server.Url() + "a"});
        EXPECT_TRUE(good.IsGood());
        EXPECT_EQ(good.body, "hello");
        HttpRequest post{server.Url() + "b", "POST", "{}", "application/json"};
        EXPECT_EQ(Ask(*client, post).status, 404);
        EXPECT_NE(server.Asked().find("GET /a"), std::string::npos);
        EXPECT_NE(server.Asked().find("Content-Type: application/json"), std::string::npos);
        closed = server.Url();
    }
    const HttpResponse none = Ask(*client, {closed});
    EXPECT_EQ(none.status, 0);
    EXPECT_FALSE(none.error.empty());
    EXPECT_EQ(Ask(*client, {"file:///etc/hostname"}).body, "");
    EXPECT_FALSE(Ask(*MakeOfflineClient(), {"http://localhost"}).IsGood());
}

}  // namespace
