// The developers' file server: gets what the editors save, and gives levels back. Its two hosts are the services
// "editor.host" in the local network and "editor.host.remote"; where the wanted one isn't set, nothing is sent.
// Its ports are "editor.port.upload" (8090) and "editor.port.download" (8091).
#pragma once
#include <string>

#include "engine/base/delegate.h"

struct HttpResponse;

namespace FileServer {

// To the host that the start screen has chosen, with the name given there.
void Post(const std::string& level, const std::string& content);
void PostRunLog(const std::string& text);  // to the host in the local network
std::string DeviceIdentifier();            // random, and kept in the stored settings
// False: there is no such host.
bool Get(const std::string& folder, int level, bool isRemote, Delegate<void(const HttpResponse&)> done);

}  // namespace FileServer
