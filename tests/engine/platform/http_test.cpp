#include "engine/platform/http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

namespace {

// Answers each of the given texts to one connection after the other, and keeps what it was asked.
class Server {
public:
    explicit Server(std::vector<std::string> answers) : _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        bind(_socket, reinterpret_cast<sockaddr*>(&address), sizeof address);
        listen(_socket, 4);
        socklen_t size = sizeof address;
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        _thread = std::thread([this, answers = std::move(answers)] {
            for (const std::string& answer : answers) {
                const int peer = accept(_socket, nullptr, nullptr);
                char buffer[4096];
                std::string text;
                while (text.find("\r\n\r\n") == text.npos || (text.starts_with("POST") && !text.ends_with("}"))) {
                    const ssize_t count = read(peer, buffer, sizeof buffer);
                    if (count <= 0) break;
                    text.append(buffer, size_t(count));
                }
                asked += text;
                if (write(peer, answer.data(), answer.size()) < 0) asked += "lost";
                close(peer);
            }
        });
    }
    ~Server() {
        _thread.join();
        close(_socket);
    }
    std::string url, asked;

private:
    int _socket;
    std::thread _thread;
};

HttpAnswer Ask(HttpClient& client, const HttpRequest& request) {
    std::optional<HttpAnswer> answer;
    client.Send(request, [&](const HttpAnswer& a) { answer = a; });
    EXPECT_FALSE(answer) << "an answer never comes inside the call";
    for (int i = 0; i < 5000 && !answer; i++) {
        client.Poll();
        usleep(1000);
    }
    return answer.value_or(HttpAnswer{});
}

TEST(Http, TellsAnswersFromErrorsAndSilence) {
    const auto client = MakeHttpClient();
    std::string closed;
    {
        Server server(
            {"HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello", "HTTP/1.1 404 Gone\r\nContent-Length: 2\r\n\r\nno"});
        const HttpAnswer good = Ask(*client, {server.url + "a"});
        EXPECT_TRUE(good.IsGood());
        EXPECT_EQ(good.body, "hello");
        HttpRequest post{server.url + "b", "POST", "{}", "application/json"};
        EXPECT_EQ(Ask(*client, post).status, 404);
        EXPECT_NE(server.asked.find("GET /a"), std::string::npos);
        EXPECT_NE(server.asked.find("Content-Type: application/json"), std::string::npos);
        closed = server.url;
    }
    const HttpAnswer none = Ask(*client, {closed});
    EXPECT_EQ(none.status, 0);
    EXPECT_FALSE(none.error.empty());
    EXPECT_EQ(Ask(*client, {"file:///etc/hostname"}).body, "");
    EXPECT_FALSE(Ask(*MakeOfflineClient(), {"http://localhost"}).IsGood());
}

}  // namespace
