#pragma once
#include <string>

#include "engine/base/delegate.h"

// Called with the key of each clip that is asked to play, with or without a sound device. For the driver and tests.
Listeners<const std::string&>& OnAudioPlayed();
