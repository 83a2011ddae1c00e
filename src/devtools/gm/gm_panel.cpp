#include "devtools/gm/gm_panel.h"

#include <fmt/core.h>

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "devtools/file_server.h"
#include "devtools/run_log.h"
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<GmClock> GmClockClass("GmClock");

}  // namespace

void GmPanel::StartInit() {
    BaseView::StartInit();
    for (const GmButton& button : InitButtonList()) AddButton(button);
}

Ref<Text> GmPanel::AddButton(const GmButton& button) {
    const Ref<Node> made = _templete->Copy(_content);
    made->SetName(button.caption);
    made->Get<Button>()->onClick.Add({this, button.press});
    made->SetOn(true);
    const Ref<Text> label = made->Find("Label")->Get<Text>();
    label->SetText(button.caption);
    return label;
}

std::function<void()> OpensPopup(const char* name, PopType type, PopupStyle style) {
    return [name, type, style] { UIMgr::Instance->PopView(name, type, style); };
}

void CloseGmPanel() {
    UIMgr::Instance->CloseTopView(true);
}

void OnUpLog() {
    if (const std::string log = FileLog::GetLog(); !log.empty()) FileServer::PostRunLog(log);
}

void GmClock::OnEnable() {
    SetDateTime();
    SecClock::AddListener({this, &GmClock::SetDateTime});
}

void GmClock::OnDisable() {
    SecClock::RemoveListener({this, &GmClock::SetDateTime});
}

void GmClock::SetDateTime() {
    const int saved = User().LocalZone;
    const int zone = saved < -12 || saved > 12 ? 0 : saved;
    const std::tm time = VLDate::DateUtcFromTimestamp(double(UtcTimeUtil::Now() + zone * UtcTimeUtil::HourSecond));
    _zone->SetText(fmt::format("时区：{}", zone));
    _date->SetText(fmt::format("{:04}/{:02}/{:02} {:02}:{:02}:{:02}", time.tm_year + 1900, time.tm_mon + 1,
                               time.tm_mday, time.tm_hour, time.tm_min, time.tm_sec));
}
