#pragma once
#include <string>

namespace ApplicationHelper {

// Where old installs saved, and where the editors still do. The folder found on the first run is kept for ever.
std::string PersistentDataPath();

}  // namespace ApplicationHelper
