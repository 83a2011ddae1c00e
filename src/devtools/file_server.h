// Client of the developers' file server: uploads what the editors save and downloads levels. The service settings
// "editor.host" (local network) and "editor.host.remote" name its hosts; nothing is sent if the chosen one isn't set.
// The ports are "editor.port.upload" (8090) and "editor.port.download" (8091).
#pragma once
#include <string>

#include "engine/base/delegate.h"

struct HttpResponse;

namespace FileServer {

// Uploads to the host selected on the developers' start screen, under the name entered there.
void Post(const std::string& level, const std::string& content);
void PostRunLog(const std::string& text);  // always to the local host
std::string DeviceIdentifier();            // random; kept in the stored settings
// Returns false, without calling `done`, if the host isn't configured.
bool Get(const std::string& folder, int level, bool isRemote, Delegate<void(const HttpResponse&)> done);

}  // namespace FileServer
