#include "home/areas_list_item.h"

#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "home/area_conf.h"
#include "home/area_module.h"
#include "home/replay_view.h"

namespace {

const Registered<AreasListItem> AreasListItemClass("AreasListItem");

constexpr Color GrayTint = Rgb(0xd0d3ff);

}  // namespace

AreasListItem::AreaStatus AreasListItem::GetNewStatus() const {
    auto& area = DataManager::Get<AreaModule>();
    if (_areaId > area.Id) return AreaStatus::Lock;
    return _areaId < area.Id || area.IsFinish() ? AreaStatus::Finish : AreaStatus::Building;
}

void AreasListItem::SetArea(int area) {
    _areaId = area;
    _areaName->SetKey("^" + ConfigMgr::Get<AreaConf>().Find(area)->AreaName);
    node->Find("ReplayBtn/Button")->Get<Button>()->onClick.Add({this, [area] { ReplayView::Show(area); }});
    _shownProgress = DataManager::Get<AreaModule>().GetProgress();
    ShowStatus(GetNewStatus());
}

void AreasListItem::OfferEnter(Action enter) {
    const Ref<Button> button = _enter->Get<Button>();
    button->onClick.Clear();
    if (enter) button->onClick.Add(enter);
    _enter->SetOn(bool(enter));
    ShowStatus(GetNewStatus());
}

void AreasListItem::OnEnable() {
    if (!_status) return;
    const AreaStatus now = GetNewStatus();
    if (now == AreaStatus::Lock || _status == AreaStatus::Finish) return;
    if (_status == AreaStatus::Lock) {
        _shownProgress = 0;
        ShowStatus(AreaStatus::Building);
    }
    const int progress = now == AreaStatus::Finish ? 100 : DataManager::Get<AreaModule>().GetProgress();
    const int before = std::exchange(_shownProgress, progress);
    Vary(this, before, progress, 1, {this, &AreasListItem::SetProgress}).Then(this, [this, now] {
        if (now == AreaStatus::Finish) ShowStatus(now);
    });
}

void AreasListItem::ShowStatus(AreaStatus status) {
    _status = status;
    _lock->SetOn(status == AreaStatus::Lock);
    const bool isEntered = !_enter->IsOn();
    _progress->SetOn(isEntered && status == AreaStatus::Building);
    _completed->SetOn(isEntered && status == AreaStatus::Finish);
    _replay->SetOn(isEntered && status == AreaStatus::Finish);
    SetGray(status == AreaStatus::Lock);
    SetProgress(float(_shownProgress));
    const AreaBaseConf* conf = ConfigMgr::Get<AreaConf>().Find(_areaId);
    _smallImage->SetPicture("AreaSmall/" + (status == AreaStatus::Finish ? conf->SmallImage : conf->EmtpySmall));
}

void AreasListItem::SetGray(bool isGray) {
    for (const Ref<Image>& image : {_smallImage.Get(), _frame.Get(), _ribbon.Get()}) {
        image->fields.grey = isGray;
        image->fields.color = isGray ? GrayTint : Color();
    }
    _areaName->fields.tone = isGray ? Tone::Grey : Tone::Rose;
}

void AreasListItem::SetProgress(float percent) {
    Insets inset = _handle->GetPlacement().inset;
    inset.right = _progress->GetSize().width * (1 - percent / 100);
    _handle->SetInset(inset);
    _progressText->SetText(std::to_string(int(percent)) + "%");
}
