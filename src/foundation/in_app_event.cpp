#include "foundation/in_app_event.h"

#include <curl/curl.h>

#include <memory>

#include "core/event_bus.h"
#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "foundation/install.h"
#include "foundation/tables/global_config.h"

namespace {

using Link = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

std::string PartOf(const Link& link, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(link.get(), part, &text, 0) != CURLUE_OK) return "";
    const std::string found = text;
    curl_free(text);
    return found;
}

bool IsSame(const std::string& text, const char* wanted) {
    return curl_strequal(text.c_str(), wanted);
}

// Finds the last value of `key`, without decoding it. False if the query has no such "key=value" pair.
bool FindValue(const std::string& query, const std::string& key, std::string& value) {
    bool found = false;
    for (size_t start = query.find_first_not_of('?'); start < query.size();) {
        const size_t end = std::min(query.find('&', start), query.size()), sign = query.find('=', start);
        if (sign < end && query.find('=', sign + 1) >= end && query.compare(start, sign - start, key) == 0) {
            value = query.substr(sign + 1, end - sign - 1);
            found = true;
        }
        start = end + 1;
    }
    return found;
}

}  // namespace

int InAppEvent::GetEventRoomID() const {
    return EventRoom == "music_festival" ? 23 : EventRoom == "wine_room" ? 22 : 0;
}

void InAppEvent::OnHandleEventDeepLink(const std::string& text) {
    if (text.empty()) return;
    const Link link(curl_url(), curl_url_cleanup);
    const CURLUcode result = curl_url_set(link.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME);
    if (result != CURLUE_OK) return LogError("Invalid URL format: {}", curl_url_strerror(result));
    if (!IsSame(PartOf(link, CURLUPART_SCHEME), GlobalConfig::Scheme)) return;
    if (!IsSame(PartOf(link, CURLUPART_HOST), "event")) return;
    const std::string query = PartOf(link, CURLUPART_QUERY);
    const bool hasRoom = FindValue(query, "room", Instance().EventRoom);
    const bool hasEvent = FindValue(query, "event", Instance().EventName);
    if (hasRoom) EnumEvent::Dispatch(EventDefine::EventKeyNewRoom);
    if (hasEvent) EnumEvent::Dispatch(EventDefine::EventKeyNewEvent);
}

// The system starts the program with the link as its argument.
void ReadLaunchLink() {
    for (const std::string& argument : ApplicationArguments()) {
        if (argument.find("://") != argument.npos) InAppEvent::OnHandleEventDeepLink(argument);
    }
}
