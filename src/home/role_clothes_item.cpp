/*
 * Shows one outfit of a wardrobe list with its frame, picture, source and marks. SetIcon draws
 * everything and stores the outfit, which ShowWorn and ShowTip read when they are later called
 * alone to update a mark. HasTip and ShowSource depend only on their arguments, the config and the
 * player's data, so they also work without an item.
 */
#include "home/role_clothes_item.h"

#include "assets/aab_define.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "home/role_clothes_conf.h"

namespace {

const Registered<RoleClothesItem> RoleClothesItemClass("RoleClothesItem");

}  // namespace

void ShowSource(Ref<Node> label, int outfit) {
    const RoleClothesConfBase& conf = ConfigMgr::Get<RoleClothesConf>().Get(outfit);
    const Ref<Node> get = label->Find("GetTxt"), buy = label->Find("BuyTxt");
    label->SetOn(conf.From != RoleClothesConfBase::Free);
    get->SetOn(conf.From == RoleClothesConfBase::Activity);
    buy->SetOn(conf.From == RoleClothesConfBase::Shop);
    buy->Get<Text>()->SetText(std::to_string(conf.Price));
    // An event without a name of its own gets the general label.
    get->Get<Text>()->SetKey(conf.ActivityName.empty() ? "^attire_label.activity" : conf.ActivityName);
}

void RoleClothesItem::SetIcon(int outfit) {
    _roleIndex = outfit;
    const RoleClothesConfBase& conf = ConfigMgr::Get<RoleClothesConf>().Get(outfit);
    // The quality is part of the names: quality 2 takes the frame ending in 2 and the label
    // Bottom2.
    const std::string quality = std::to_string(conf.Quality);
    const bool has = DataManager::Get<UserModule>().IsHaveClothes(outfit);
    _border->SetPicture(AABDefine::RoleClothesIconFrame + quality);
    _icon->SetPicture("Attire/" + conf.Icon);
    _icon->fields.grey = !has;
    if (const Ref<Node> label = node->Find("Bottom" + quality); label && !has) ShowSource(label, outfit);
    ShowWorn();
    ShowTip();
}

void RoleClothesItem::ShowWorn() {
    // Compares with the outfit the player has saved, so merely trying one on does not move the
    // mark.
    _yesIcon->SetOn(DataManager::Get<UserModule>().RoleIndex == _roleIndex);
}

bool RoleClothesItem::HasTip(int outfit) {
    const auto& user = DataManager::Get<UserModule>();
    const RoleClothesConfBase& conf = ConfigMgr::Get<RoleClothesConf>().Get(outfit);
    // Two separate reasons: the outfit is the newest one, which ends when it is tried on, or the
    // config calls it new or hot and the player has not yet picked it in a list. The newest one
    // keeps its badge even if it was picked before.
    return user.NewClothesIndex == outfit ||
           ((conf.New == 1 || conf.Hot == 1) && !user.IsAlRedayShowTipClothes(outfit));
}

void RoleClothesItem::ShowTip() {
    _redPoint->SetOn(HasTip(_roleIndex));
}
