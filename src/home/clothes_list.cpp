/*
 * Builds a sorted column of outfit cells, reports the chosen one through OnSelect and slides in
 * and out at the side. Fill must come first, because the marks, the tip and the progress count are
 * all worked out from the cells it made.
 */
#include "home/clothes_list.h"

#include <algorithm>

#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "home/role_clothes_conf.h"
#include "home/role_clothes_config.h"

namespace {

const Registered<ClothesList> ClothesListClass("ClothesList");

// A higher value stands further up: the worn outfit, then new and hot ones, then those owned.
// Within a group the lower Quality number leads: 3 gives 70000 when owned and 7000 when not.
// Activity outfits the player lacks get a flat 100.
int SortValue(int outfit) {
    const auto& user = DataManager::Get<UserModule>();
    const RoleClothesConfBase& conf = ConfigMgr::Get<RoleClothesConf>().Get(outfit);
    if (user.RoleIndex == outfit) return 10000000;
    if (conf.New == 1) return 1000000;
    if (conf.Hot == 1) return 100000;
    if (user.IsHaveClothes(outfit)) return (10 - conf.Quality) * 10000;
    if (conf.From == RoleClothesConfBase::Activity && !user.IsHaveActivityClothes(outfit)) return 100;
    return (10 - conf.Quality) * 1000;
}

}  // namespace

void ClothesList::Fill() {
    // The list is emptied before the old nodes are destroyed, so _cells doesn't keep references to
    // them.
    for (const Ref<RoleClothesItem>& cell : std::exchange(_cells, {})) cell->node->Destroy();
    std::vector<int> outfits = RoleClothesConfig::ReturnList(fields.type);
    RoleClothesConfig::Sort(outfits, [](int a, int b) { return SortValue(a) >= SortValue(b); });
    for (int outfit : outfits) {
        const Ref<RoleClothesItem> cell = Assets::Make("PopView/RoleClothesItem", _content)->Get<RoleClothesItem>();
        cell->node->SetName(std::to_string(outfit));
        cell->SetIcon(outfit);
        const Ref<Toggle> toggle = cell->node->Get<Toggle>();
        toggle->fields.group = node->Name();
        // The outfit is copied into the listener. Switching off is ignored, so a change of choice
        // reports just the new one.
        toggle->onChange.Add({this, [this, outfit](bool on) {
                                  if (on) OnSelect(outfit);
                              }});
        _cells.push_back(cell);
    }
    // One outfit to a row: six cells of height 200 make 1200.
    _content->SetSize({0, _content->Get<Grid>()->fields.cell.height * float(outfits.size())});
    // On a long screen the panel ends with its last row.
    const float spare = _content->Parent()->GetSize().height - _content->GetSize().height;
    const Ref<Node> ground = node->Find("Ground");
    // With a window of 1500 and rows of 1200, the ground is 300 shorter than the node. Longer
    // lists have a negative spare, which counts as 0.
    ground->SetSize({0, node->GetSize().height - std::max(spare, 0.f)});
}

void ClothesList::RefreshMarks() {
    for (const Ref<RoleClothesItem>& cell : _cells) {
        cell->ShowWorn();
        cell->ShowTip();
    }
}

bool ClothesList::HasTip() const {
    return std::ranges::any_of(_cells, [](const auto& cell) { return RoleClothesItem::HasTip(cell->RoleIndex()); });
}

std::string ClothesList::Progress() const {
    const auto& user = DataManager::Get<UserModule>();
    const auto owned = std::ranges::count_if(_cells, [&](auto& cell) { return user.IsHaveClothes(cell->RoleIndex()); });
    return std::to_string(owned) + "/" + std::to_string(_cells.size());
}

void ClothesList::Open() {
    // Remembered at the first opening alone; later the node may stand outside or be on its way.
    if (!_place) _place = node->Position();
    for (const Ref<RoleClothesItem>& cell : _cells) cell->node->Get<Toggle>()->SetOn(false);
    // Drops a closing slide still under way, which could pull the list out again and switch it
    // off.
    KillTweens(node);
    node->SetPosition(*_place + Away);
    node->SetOn(true);
    Move(node, *_place, SlideTime).Delay(SlideGap);
}

void ClothesList::Close() {
    if (!node->IsOn()) return;
    KillTweens(node);
    // Relies on the place noted by Open. The node is switched off after the slide, so it stays
    // visible on its way out.
    Move(node, *_place + Away, SlideTime).Then(this, [this] { node->SetOn(false); });
}

void ClothesList::CloseNow() {
    KillTweens(node);
    node->SetOn(false);
}
