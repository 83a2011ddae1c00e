/*
 * Holds the process-wide device facts; ReadPlatformFacts fills a separate copy, whose other fields
 * keep their defaults.
 */
#include "core/platform_facts.h"

#include "engine/os/os.h"

PlatformFacts& Platform() {
    static PlatformFacts facts;
    return facts;
}

PlatformFacts ReadPlatformFacts() {
    PlatformFacts facts;
    facts.memory = Os::DeviceMegabytes();
    facts.language = Os::Language();
    facts.model = Os::DeviceModel();
    facts.system = Os::SystemName();
    return facts;
}
