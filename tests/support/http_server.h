// A web server on 127.0.0.1 for one test.
#pragma once
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class HttpServer {
public:
    // Sends the raw responses in order, one per connection.
    explicit HttpServer(std::vector<std::string> responses);
    ~HttpServer();
    static std::string Answer(int status, const std::string& body);

    const std::string& Url() const { return _url; }  // ends with a slash
    std::string Asked() const;                       // all requests so far, with their headers and bodies

private:
    void Serve(const std::string& response);

    int _socket;
    std::string _url, _requests;
    mutable std::mutex _guard;
    std::thread _thread;
};
