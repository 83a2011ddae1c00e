/*
 * Lets the player try on outfits and then save, buy or claim them. A tap in a list goes through
 * OnSelect and DressByIndex to ShowRole, which stores the outfit on show in _roleIndex; the
 * buttons act on that one, while User().RoleIndex is the one saved. A purchase is granted at once,
 * and PayAndDress then plays the payment, saves the outfit as worn and announces it. The lists are
 * refilled on the outfit events, or when they close after a save.
 */
#include "home/role_cloths_view.h"

#include "assets/aab_define.h"
#include "assets/music_base.h"
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/base/random.h"
#include "engine/scene/registered.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "home/bottom_switch.h"
#include "home/home_icon.h"
#include "home/home_view.h"
#include "home/new_outfit.h"
#include "home/role_clothes_conf.h"
#include "home/role_clothes_config.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_module.h"
#include "ui/blank_click.h"
#include "ui/top_bar.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<RoleClothsView> RoleClothsViewClass("RoleClothsView");

// Used only for the payment's animation; the amount charged is the outfit's Price.
constexpr int CoinCount = 5;

UserModule& User() {
    return DataManager::Get<UserModule>();
}
const RoleClothesConfBase& Conf(int outfit) {
    return ConfigMgr::Get<RoleClothesConf>().Get(outfit);
}

HomePopup GiftOf(int outfit) {  // where an event gives it away
    using namespace RoleClothesConfig;
    switch (outfit) {
        case SignClothes:
            return {"SignView", PopType::CloseAll, PopupStyle::Custom};
        case ChristmasClothes:
            return {"ChristmasGiftView", PopType::Normal};
        case NewYearClothes:
            return {"NewYearGiftView", PopType::Normal};
        // Takes in every outfit not named above, so a further event outfit needs its own case or
        // its button opens this view.
        default:
            return {"ValentineGiftView", PopType::Normal};
    }
}

}  // namespace

void RoleClothsView::OnStart() {
    // Read before any list can open, since OpenList moves the icons away; OnEnable and CloseLists
    // bring them back to this place.
    _iconPos = _iconBg->Position();
    for (const Ref<ClothesList>& list : Lists()) {
        ButtonOf(list)->Get<Button>()->onClick.Add({this, [this, list] { OpenList(list); }});
        list->node->Get<BlankClick>()->OnBlackClicked = {this, &RoleClothsView::CloseLists};
        list->OnSelect.Add({this, &RoleClothsView::OnSelect});
    }
    ReSortingClothesList();
    _saveBtn->onClick.Add({this, &RoleClothsView::OnSaveClick});
    _buyBtn->onClick.Add({this, &RoleClothsView::OnBuyClick});
    _getBtn->onClick.Add({this, &RoleClothsView::OnGetClick});
    const auto open = [](const char* view, PopType type, PopupStyle style) {
        // Copies the three arguments, because the action runs at a later tap, when the call to
        // open is long over.
        return [=] { UIMgr::Instance->PopView(view, type, style); };
    };
    ShowIcons(node->Find("TopLeftNode"));
    const Ref<Node> codex = node->Find("TopLeftNode/AtlasButton");
    codex->SetOn(true);
    codex->Get<Button>()->onClick.Add({this, open("AttireCodexView", PopType::Normal, PopupStyle::Bounce)});
    _attireCoinBar->Get<Button>()->onClick.Add({this, open("HelpAttire", PopType::Overlay, PopupStyle::None)});
    _tipRoot->Get<BlankClick>()->SetAnyClick(true);
    _tipRoot->Get<BlankClick>()->OnBlackClicked = {this, &RoleClothsView::CloseTip};
    const bool isChristmas = MusicBase::IsShowChristmasBgAndSound();
    node->Find("bg")->Get<Sprite>()->SetPicture(isChristmas ? AABDefine::RoleClothesChristmasBg
                                                            : AABDefine::RoleClothesBg);
    EnumEvent::Register(EventDefine::GetNewClothes, {this, &RoleClothsView::ReSortingClothesList});
    EnumEvent::Register(EventDefine::NewClothesTip, {this, &RoleClothsView::ReSortingClothesList});
    _isStart = true;
    int& first = DataManager::Runtime().InitClothesIndex;
    // -1 means that no outfit was asked for. Resetting it makes the request count once.
    if (first != -1) DressByIndex(std::exchange(first, -1));
}

void RoleClothsView::OnEnable() {
    // Goes back to the saved outfit, so one that was tried on but not saved is gone when the page
    // is enabled again.
    ShowRole(User().GetRoleIndex());
    _liking = Run(Like());
    // The first OnEnable comes before OnStart, when _iconPos has not been read yet.
    if (!_isStart) return;
    for (const Ref<ClothesList>& list : Lists()) list->CloseNow();
    // A slide begun by OpenList could otherwise go on and switch the icons off after they are
    // reset.
    KillTweens(_iconBg.Get());
    _iconBg->SetOn(true);
    _iconBg->SetPosition(_iconPos);
}

// --- The girl

void RoleClothsView::ShowRole(int outfit) {
    const std::string key = "UIRole/" + Conf(outfit).Role + "_UI.prefab";
    // Outfits with the same Role share one model, and only Wear changes it. If a model could not
    // be made, _role stays null and the next call tries again, even with the same key.
    if (!_role || _roleKey != key) {
        if (_role) _role->node->Destroy();
        const Ref<Node> made = Assets::Make(key, _roleRoot);
        _role = made ? made->Get<RoleUIController>() : nullptr;
        _roleKey = key;
    }
    if (_role) _role->Wear(outfit);
    // Set even without a model, and before RefreshButtons, which reads it.
    _roleIndex = outfit;
    RefreshButtons();
}

void RoleClothsView::DressByIndex(int outfit) {
    ShowRole(outfit);
    // Switching off and on restarts the effect, even if it is still playing for the outfit before.
    _attireEff->SetOn(false);
    _attireEff->SetOn(true);
    if (_role) _role->PlayDressGreet();
    // Starting the wait afresh leaves at least 6 seconds between this greeting and the next
    // gesture.
    _liking.End();
    if (node->IsActive()) _liking = Run(Like());
    // Trying on the newest outfit is enough to clear its badge; it need not be saved as worn.
    if (User().NewClothesIndex != outfit) return;
    User().NewClothesIndex = 0;
    User().Save();
    RefreshMarks();
}

// Never returns by itself: it runs until _liking is ended or the page goes inactive. Each pause is
// drawn anew, from 6 to 12 seconds.
Routine RoleClothsView::Like() {
    while (true) {
        co_await Seconds(LookRandom().Real(6, 12));
        if (_role) _role->PlayDressLike();
    }
}

// --- The buttons below her

void RoleClothsView::RefreshButtons() {
    const RoleClothesConfBase& conf = Conf(_roleIndex);
    const bool isWorn = _roleIndex == User().RoleIndex, has = User().IsHaveClothes(_roleIndex);
    const bool canBuy = DataManager::Get<PropModule>().IsEnough(PropID::AttireCoin, conf.Price);
    const bool canGet = User().IsHaveActivityClothes(_roleIndex);
    const bool isSign = _roleIndex == RoleClothesConfig::SignClothes;
    // At most one of the three buttons shows: save for an owned outfit, buy or get for a missing
    // one, depending on its source. The worn outfit shows none.
    _saveBtn->node->SetOn(!isWorn && has);
    _buyBtn->node->SetOn(!isWorn && !has && conf.From == RoleClothesConfBase::Shop);
    _getBtn->node->SetOn(!isWorn && !has && conf.From == RoleClothesConfBase::Activity);
    const struct {
        Ref<Node> button;
        const char* text;
        bool isShown;
    } texts[] = {{_buyBtn->node, "BtnText", canBuy},
                 {_buyBtn->node, "NoBtnText", !canBuy},
                 {_getBtn->node, "GetTxt", canGet && !isSign},
                 {_getBtn->node, "SIgnTxt", canGet && isSign},
                 {_getBtn->node, "NoGetTxt", !canGet}};
    // Both the shown and the hidden texts are set each time, as the buttons still carry the state
    // of the outfit before.
    for (const auto& text : texts) text.button->Find(text.text)->SetOn(text.isShown);
    for (const char* price : {"BtnText", "NoBtnText"}) {
        _buyBtn->node->Find(price)->Get<Text>()->SetText(std::to_string(conf.Price));
    }
    // A grey button still answers: OnBuyClick and OnGetClick show a tip that says what is lacking.
    _buyBtn->node->Get<Image>()->fields.grey = !canBuy;
    _getBtn->node->Get<Image>()->fields.grey = !canGet;
}

void RoleClothsView::OnSaveClick() {
    // PayAndDress comes through here too; it passes because OnBuyClick has already added the
    // outfit.
    if (!User().IsHaveClothes(_roleIndex)) return;
    User().SetRoleClothes(_roleIndex);
    // The order is left as it is until CloseLists, so a plain save does not rearrange the items.
    _needsSorting = true;
    if (HomeView::Instance) {
        // The girl on the home page is a separate model and has to change clothes as well.
        if (const Ref<RoleUIController> home = HomeView::Instance->node->GetBelow<RoleUIController>()) {
            home->Wear(_roleIndex);
        }
    }
    RefreshMarks();
    RefreshButtons();
    _attireEff->SetOn(false);
    _attireEff->SetOn(true);
    SoundBase::Play("attire_replace");
}

void RoleClothsView::OnBuyClick() {
    if (User().IsHaveClothes(_roleIndex)) return;
    // Sub takes the price or returns false if the coins are short. The outfit is added right after
    // it, before any animation, so leaving the page during the flight cannot cost coins for
    // nothing.
    if (!DataManager::Get<PropModule>().Sub(PropID::AttireCoin, Conf(_roleIndex).Price)) {
        return ShowTip("^attire_coin.insufficient");
    }
    User().AddClothes(_roleIndex);
    TAManager::AttireClothesGet(_roleIndex, TAAttireClothesFrom::Shop);
    TAManager::AttireCoinsChanged({TAAttireCoinConsume::BuyNewClothes, Conf(_roleIndex).Price});
    UIMgr::Instance->Run(PayAndDress(_roleIndex));  // the page goes inactive when the player leaves it
}

Routine RoleClothsView::PayAndDress(int outfit) {
    // Held until the coroutine ends, so touches stay blocked through the flight, the dressing and
    // the pause.
    const TouchBlock block = BlockTouches();
    co_await _attireCoinBar->Get<TopBar>()->PlayUse(CoinCount, _buyBtn->node);
    // OnEnable may have put _roleIndex back to the saved outfit during the flight, and OnSaveClick
    // works on _roleIndex, so the bought one is set again.
    _roleIndex = outfit;
    OnSaveClick();
    EnumEvent::Dispatch(EventDefine::GetNewClothes);
    co_await Seconds(0.5);
    ShowBoughtOutfit(outfit);
}

void RoleClothsView::OnGetClick() {
    if (!User().IsHaveActivityClothes(_roleIndex)) return ShowTip("^attire_limited");
    const HomePopup gift = GiftOf(_roleIndex);
    // This gift also turns the pager to the home page; the others open over the wardrobe.
    if (_roleIndex == RoleClothesConfig::SignClothes) BottomSwitch::Instance->DragMove(HomePage::Home);
    UIMgr::Instance->PopView(gift.view, gift.type, gift.style);
}

void RoleClothsView::ShowTip(const char* key) {
    // While a tip is up, further calls are dropped and its text stays.
    if (_tipRoot->IsOn()) return;
    _tipRoot->Find("Tip/TipText")->Get<Text>()->SetKey(key);
    _tipRoot->SetOn(true);
    EffectMgr::PopViewEffect(_tipRoot);
}

bool RoleClothsView::CloseTip() {
    // The node is switched off only when the closing effect ends, so until then ShowTip still
    // counts the tip as open.
    EffectMgr::CloseViewEffect(_tipRoot, {this, [this] { _tipRoot->SetOn(false); }});
    return true;
}

// --- The lists

Ref<Node> RoleClothsView::ButtonOf(Ref<ClothesList> list) const {
    // List and button are paired by number: the list of type 2 belongs to AttireButton2.
    return _iconBg->Find("AttireButton" + std::to_string(list->fields.type));
}

void RoleClothsView::ReSortingClothesList() {
    for (const Ref<ClothesList>& list : Lists()) list->Fill();
    // Comes after Fill, because the badges and the progress text are read from the filled lists.
    RefreshMarks();
}

void RoleClothsView::RefreshMarks() {
    for (const Ref<ClothesList>& list : Lists()) {
        list->RefreshMarks();
        ButtonOf(list)->Find("GameObject")->SetOn(list->HasTip());
        ButtonOf(list)->Find("Bg/Txt")->Get<Text>()->SetText(list->Progress());
    }
}

void RoleClothsView::OnSelect(int outfit) {
    // Records a new or hot outfit as seen. The badge of the newest outfit is not cleared here but
    // in DressByIndex.
    if (RoleClothesItem::HasTip(outfit)) {
        User().AddAlRedayShowTipClothes(outfit);
        RefreshMarks();
    }
    DressByIndex(outfit);
}

void RoleClothsView::OpenList(Ref<ClothesList> list) {
    // The others close without a slide, so two lists are never open together.
    for (const Ref<ClothesList>& other : Lists()) other->CloseNow();
    list->Open();
    Move(_iconBg, _iconPos + ClothesList::Away, ClothesList::SlideTime).Then(this, [this] { _iconBg->SetOn(false); });
}

bool RoleClothsView::CloseLists() {
    for (const Ref<ClothesList>& list : Lists()) list->Close();
    // If the list is closed while the icons are still sliding away, the end of that slide would
    // hide them again.
    KillTweens(_iconBg.Get());
    _iconBg->SetOn(true);
    // The delay gives the closing list time to move before the icons return.
    Move(_iconBg, _iconPos, ClothesList::SlideTime).Delay(ClothesList::SlideGap);
    if (std::exchange(_needsSorting, false)) ReSortingClothesList();
    return true;
}
