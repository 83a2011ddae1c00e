#include "home/wardrobe/role_clothes_item.h"

#include "assets/aab_define.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/user_module.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "home/wardrobe/role_cloths_view.h"

namespace {

const Registered<RoleClothesItem> RoleClothesItemClass("RoleClothesItem");

}  // namespace

int SourceOf(int outfit) {
    return User().IsHaveActivityClothes(outfit) ? int(RoleClothesConfBase::Activity) : OutfitConf(outfit).From;
}

void ShowSource(Ref<Node> label, int outfit) {
    const RoleClothesConfBase& conf = OutfitConf(outfit);
    const Ref<Node> get = label->Find("GetTxt"), buy = label->Find("BuyTxt");
    const int source = SourceOf(outfit);
    label->SetOn(source != RoleClothesConfBase::Free);
    get->SetOn(source == RoleClothesConfBase::Activity);
    buy->SetOn(source == RoleClothesConfBase::Shop);
    buy->Get<Text>()->SetText(std::to_string(conf.Price));
    get->Get<Text>()->SetKey(conf.ActivityName.empty() ? "^attire_label.activity" : conf.ActivityName);
}

void RoleClothesItem::SetIcon(int outfit) {
    _roleIndex = outfit;
    const RoleClothesConfBase& conf = OutfitConf(outfit);
    if (conf.Quality < 0) return;
    const std::string quality = std::to_string(conf.Quality);
    _border->SetPicture(AABDefine::RoleClothesIconFrame + quality);
    _icon->SetPicture("Attire/" + conf.Icon);
    _icon->fields.grey = true;
    _label = node->Find("Bottom" + quality);
    if (_label) ShowSource(_label, outfit);
    SplashItem();
    ShowWorn();
    ShowNewClothesRedTip();
    if (IsUnseenNewOrHot()) {
        RoleClothsView::Instance->ShowNewOrHotClothesRedTip(conf.Type);
        node->Get<Toggle>()->onChange.Add({this, &RoleClothesItem::HideAlReadyShowTip});
    }
    // Registered here, not in OnStart: the list may still be closed when these events are dispatched.
    EnumEvent::Register(EventDefine::GetNewClothes, {this, &RoleClothesItem::SplashItem});
    EnumEvent::Register(EventDefine::NewClothesTip, {this, &RoleClothesItem::ShowNewClothesRedTip});
    EnumEvent::Register(EventDefine::CloseNewClothesTip, {this, &RoleClothesItem::HideNewClothesRedTip});
}

void RoleClothesItem::SplashItem() {
    if (!User().IsHaveClothes(_roleIndex)) return;
    _icon->fields.grey = false;
    if (_label) _label->SetOn(false);
}

void RoleClothesItem::ShowWorn() {
    _yesIcon->SetOn(User().RoleIndex == _roleIndex);
}

// --- The badge

bool RoleClothesItem::IsUnseenNewOrHot() const {
    return (OutfitConf(_roleIndex).New == 1 || OutfitConf(_roleIndex).Hot == 1) &&
           !User().IsAlRedayShowTipClothes(_roleIndex);
}

void RoleClothesItem::ShowNewClothesRedTip() {
    _redPoint->SetOn(User().NewClothesIndex == _roleIndex || IsUnseenNewOrHot());
}

void RoleClothesItem::HideNewClothesRedTip() {
    if (User().NewClothesIndex == _roleIndex) _redPoint->SetOn(false);
}

void RoleClothesItem::HideAlReadyShowTip(bool isSelected) {
    if (!isSelected || !IsUnseenNewOrHot()) return;
    _redPoint->SetOn(false);
    RoleClothsView::Instance->HideNewOrHotClothesRedTip(OutfitConf(_roleIndex).Type);
    User().AddAlRedayShowTipClothes(_roleIndex);
}
