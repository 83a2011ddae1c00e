// Lets the driver and tests observe which sounds are played.
#pragma once
#include <string>

#include "engine/base/delegate.h"

// Called with the key of each clip that is asked to play, with or without a sound device.
Listeners<const std::string&>& OnAudioPlayed();
