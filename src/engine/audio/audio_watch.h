// Lets the driver and tests observe which sounds are played.
#pragma once
#include <string>

#include "engine/base/delegate.h"

// Called with the key of each clip that is asked to play, with or without a sound device.
Listeners<const std::string&>& OnAudioPlayed();
// Called with the key of a source's own clip, such as the music.
Listeners<const std::string&>& OnAudioStopped();
