#include "ui/widgets/red_point.h"

#include "core/log_help.h"
#include "engine/scene/registered.h"

namespace {

const Registered<RedPoint> RedPointClass("RedPoint");

}  // namespace

void RedPoint::Show() {
    if (node->IsOn()) return;
    LogHelp::LogDebug(LogLabel::System, "showRedpoint!!!");
    node->SetOn(true);
}

void RedPoint::SetNum(const std::string& text) {
    Show();
    _numText->fields.size = text.size() < 2 ? 44 : 33;
    _numText->SetText(text);
}
