/*
 * Sends requests to a small local server with prepared answers and checks how the client reports
 * success, error statuses and failures. Responses arrive through Poll, so Fetch keeps polling
 * until its callback has run.
 */
#include "engine/platform/http.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "support/http_server.h"

namespace {

HttpResponse Fetch(HttpClient& client, const HttpRequest& request) {
    std::optional<HttpResponse> response;
    client.Send(request, [&](const HttpResponse& a) { response = a; });
    EXPECT_FALSE(response) << "the callback must not run inside Send";
    // Gives up after 5000 rounds of at least 1 ms; the caller then gets an empty response and its
    // checks fail instead of hanging.
    for (int i = 0; i < 5000 && !response; i++) {
        client.Poll();
        usleep(1000);
    }
    return response.value_or(HttpResponse{});
}

TEST(Http, DistinguishesSuccessErrorStatusAndNoResponse) {
    const auto client = MakeHttpClient();
    // The answers are used up in order, one per request, so the order of the Fetch calls matters.
    HttpServer server({"HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello",
                       "HTTP/1.1 404 Gone\r\nContent-Length: 2\r\n\r\nno",
                       "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello"});
    const HttpResponse good = Fetch(*client, {server.Url() + "a"});
    EXPECT_TRUE(good.IsGood());
    EXPECT_EQ(good.body, "hello");
    HttpRequest post{server.Url() + "b", "POST", "{}", "application/json"};
    EXPECT_EQ(Fetch(*client, post).status, 404);
    EXPECT_NE(server.Asked().find("GET /a"), std::string::npos);
    EXPECT_NE(server.Asked().find("Content-Type: application/json"), std::string::npos);
    // The body has 5 bytes and 4 are allowed, so even a 200 counts as no response.
    EXPECT_EQ(Fetch(*client, {.url = server.Url() + "c", .largest = 4}).status, 0);
    const HttpResponse refused = Fetch(*client, {"http://127.0.0.1:1/"});
    EXPECT_EQ(refused.status, 0);
    EXPECT_FALSE(refused.error.empty());
    // Local files must not be readable through the client.
    EXPECT_EQ(Fetch(*client, {"file:///etc/hostname"}).body, "");
    EXPECT_FALSE(Fetch(*MakeOfflineClient(), {"http://localhost"}).IsGood());
}

}  // namespace
