/*
 * Serves canned responses from a background thread, one connection after another. The constructor
 * listens before it returns, so a client can connect at once, and the destructor ends the thread
 * before it closes the socket.
 */
#include "support/http_server.h"

#include <arpa/inet.h>
#include <fmt/core.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

bool IsComplete(const std::string& request) {
    constexpr std::string_view Length = "Content-Length: ", EndOfHeaders = "\r\n\r\n";
    // Without a Content-Length, `length` is npos and thus greater than `end`, so the request is
    // complete once its headers are. With a length of 5, it needs 5 bytes after the blank line.
    const size_t end = request.find(EndOfHeaders), length = request.find(Length);
    if (end == request.npos) return false;
    return length > end || request.size() >= end + EndOfHeaders.size() + std::stoul(&request[length + Length.size()]);
}

}  // namespace

HttpServer::HttpServer(std::vector<std::string> responses) : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0 here, which lets the system pick a free one; getsockname then reads it
    // back for the URL.
    bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
    listen(_socket, 4);
    getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    _url = fmt::format("http://127.0.0.1:{}/", ntohs(address.sin_port));
    _thread = std::thread([this, responses = std::move(responses)] {
        for (const std::string& response : responses) Serve(response);
    });
}

HttpServer::~HttpServer() {
    shutdown(_socket, SHUT_RDWR);  // unblocks accept if a request never came
    _thread.join();
    close(_socket);
}

std::string HttpServer::Answer(int status, const std::string& body) {
    return fmt::format("HTTP/1.1 {} Status\r\nContent-Length: {}\r\n\r\n{}", status, body.size(), body);
}

std::string HttpServer::Asked() const {
    const std::lock_guard lock(_guard);
    return _requests;
}

void HttpServer::Serve(const std::string& response) {
    const int peer = accept(_socket, nullptr, nullptr);
    // After the destructor's shutdown, accept fails for each response that is left, so the loop
    // ends quickly.
    if (peer < 0) return;
    std::string request;
    while (!IsComplete(request)) {
        char buffer[4096];
        const ssize_t count = read(peer, buffer, sizeof buffer);
        if (count <= 0) break;
        request.append(buffer, size_t(count));
    }
    {
        // Recorded before the response goes out, so a client that has its answer finds its request
        // in Asked().
        const std::lock_guard lock(_guard);
        _requests += request;
    }
    send(peer, response.data(), response.size(), MSG_NOSIGNAL);
    close(peer);
}
