// Web requests. Answers come on the main thread in a later frame, also when the one who asked has gone meanwhile.
#pragma once
#include <memory>
#include <string>

#include "engine/base/delegate.h"

struct HttpRequest {
    std::string url;
    std::string method = "GET";  // or POST, PUT
    std::string body, contentType;
    double timeout = 20;  // seconds for all of it
};

struct HttpResponse {
    int status = 0;  // 0: no answer at all
    std::string body;
    std::string error;  // why there is none
    bool IsGood() const { return status >= 200 && status < 300; }
};

class HttpClient {
public:
    virtual ~HttpClient() = default;
    virtual void Send(const HttpRequest& request, Delegate<void(const HttpResponse&)> done) = 0;
    virtual void Poll() = 0;  // once a frame: hands out what has come
};

HttpClient& Http();
void SetHttp(std::unique_ptr<HttpClient> client);
std::unique_ptr<HttpClient> MakeHttpClient();
// Answers every request with a failure in the next frame: for tests and driven runs.
std::unique_ptr<HttpClient> MakeOfflineClient();
