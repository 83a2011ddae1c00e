#include "engine/platform/http.h"

#include <curl/curl.h>

#include <list>
#include <utility>
#include <vector>

#include "engine/scene/world.h"

namespace {

struct Transfer {
    HttpRequest request;
    HttpResponse response;
    Delegate<void(const HttpResponse&)> done;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;

    Transfer() = default;
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;
    ~Transfer() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
};

size_t Receive(char* data, size_t size, size_t count, void* transfer) {
    Transfer& to = *static_cast<Transfer*>(transfer);
    if (to.response.body.size() + size * count > to.request.largest) return 0;  // aborts the transfer
    to.response.body.append(data, size * count);
    return size * count;
}

class CurlClient : public HttpClient {
public:
    CurlClient() : _multi(curl_multi_init()) {}
    ~CurlClient() override {
        for (Transfer& transfer : _transfers) curl_multi_remove_handle(_multi, transfer.handle);
        _transfers.clear();
        curl_multi_cleanup(_multi);
    }

    void Send(const HttpRequest& request, Delegate<void(const HttpResponse&)> done) override {
        Transfer& transfer = _transfers.emplace_back();
        transfer.request = request;
        transfer.done = std::move(done);
        CURL* handle = transfer.handle = curl_easy_init();
        curl_easy_setopt(handle, CURLOPT_URL, transfer.request.url.c_str());
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // doesn't wait for name servers that don't answer
        curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(request.timeout * 1000));
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Receive);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
        curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
        if (request.method != "GET") {
            curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, transfer.request.method.c_str());
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer.request.body.size()));
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer.request.body.data());
            const std::string type = "Content-Type: " + request.contentType;  // if empty, curl sends no such header
            transfer.headers = curl_slist_append(nullptr, request.contentType.empty() ? "Content-Type:" : type.c_str());
            curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers);
        }
        curl_multi_add_handle(_multi, handle);
    }

    void Poll() override {
        if (_transfers.empty()) return;
        int running = 0, left = 0;
        curl_multi_perform(_multi, &running);
        std::list<Transfer> ended;
        while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            const CURLcode result = message->data.result;
            CURL* handle = message->easy_handle;
            Transfer* transfer = nullptr;
            long status = 0;
            curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
            curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
            curl_multi_remove_handle(_multi, handle);
            if (result == CURLE_OK) {
                transfer->response.status = int(status);
            } else {
                transfer->response = {0, "", curl_easy_strerror(result)};
            }
            const auto found =
                std::find_if(_transfers.begin(), _transfers.end(), [&](Transfer& t) { return &t == transfer; });
            ended.splice(ended.end(), _transfers, found);
        }
        for (Transfer& transfer : ended) Guarded([&] { transfer.done(transfer.response); });  // may call Send
    }

private:
    CURLM* _multi;
    std::list<Transfer> _transfers;  // a list, since curl keeps their addresses
};

class OfflineClient : public HttpClient {
public:
    void Send(const HttpRequest&, Delegate<void(const HttpResponse&)> done) override { _waiting.push_back(done); }
    void Poll() override {
        for (const auto& done : std::exchange(_waiting, {})) Guarded([&] { done({0, "", "offline"}); });
    }

private:
    std::vector<Delegate<void(const HttpResponse&)>> _waiting;
};

std::unique_ptr<HttpClient>& Client() {
    static std::unique_ptr<HttpClient> client = MakeOfflineClient();
    return client;
}

const FrameStep PollHttp(FramePhase::Loads, [] { Http().Poll(); });

}  // namespace

HttpClient& Http() {
    return *Client();
}

void SetHttp(std::unique_ptr<HttpClient> client) {
    Client() = std::move(client);
}

std::unique_ptr<HttpClient> MakeHttpClient() {
    return std::make_unique<CurlClient>();
}

std::unique_ptr<HttpClient> MakeOfflineClient() {
    return std::make_unique<OfflineClient>();
}
