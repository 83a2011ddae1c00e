#include "core/platform_facts.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>

namespace {

// Converts "de_DE.UTF-8" to "de-DE".
std::string ReadLanguage() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value) continue;
        std::string language = value;
        language.resize(std::min(language.find_first_of(".@"), language.size()));
        std::ranges::replace(language, '_', '-');
        return language;
    }
    return "en";
}

}  // namespace

PlatformFacts& Platform() {
    static PlatformFacts facts;
    return facts;
}

PlatformFacts ReadPlatformFacts() {
    PlatformFacts facts;
    facts.memory = int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
    facts.language = ReadLanguage();
    if (utsname name{}; uname(&name) == 0) {
        facts.model = name.machine;
        facts.system = std::string(name.sysname) + " " + name.release;
    }
    return facts;
}
