// Asynchronous HTTP client. `done` runs on the main thread in a later frame; a request completes even if the callback's
// owner is destroyed.
#pragma once
#include <memory>
#include <string>

#include "engine/base/delegate.h"

struct HttpRequest {
    std::string url;
    std::string method = "GET";  // or POST, PUT
    std::string body, contentType;
    double timeout = 20;        // seconds, for the whole request
    size_t largest = 16 << 20;  // bytes of a response; a longer one fails
};

struct HttpResponse {
    int status = 0;  // 0: no response
    std::string body;
    std::string error;  // why there was no response
    bool IsGood() const { return status >= 200 && status < 300; }
};

class HttpClient {
public:
    virtual ~HttpClient() = default;
    virtual void Send(const HttpRequest& request, Delegate<void(const HttpResponse&)> done) = 0;
    virtual void Poll() = 0;  // called once a frame; runs the callbacks of finished requests
};

HttpClient& Http();
void SetHttp(std::unique_ptr<HttpClient> client);
std::unique_ptr<HttpClient> MakeHttpClient();
// Fails every request in the next frame. For tests and the driver.
std::unique_ptr<HttpClient> MakeOfflineClient();
