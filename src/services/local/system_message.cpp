/*
 * Fades a message in and out, then destroys its node.
 */
#include "services/local/system_message.h"

#include <algorithm>

#include "engine/scene/registered.h"
#include "engine/time/clocks.h"

namespace {

const Registered<SystemMessage> SystemMessageClass("SystemMessage");

}  // namespace

void SystemMessage::OnFrame() {
    constexpr double Life = 2.5, Fade = 0.2;
    _age += GameTime().unscaledDelta;
    // Half visible at 0.1 and 2.4 seconds, fully from 0.2 to 2.3.
    _bar->SetAlpha(float(std::clamp(std::min(_age, Life - _age) / Fade, 0., 1.)));
    if (_age >= Life) node->Destroy();
}
