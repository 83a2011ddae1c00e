#include "home/wardrobe/role_cloths_view.h"

#include "assets/aab_define.h"
#include "assets/music_base.h"
#include "assets/res_mgr.h"
#include "assets/sound_base.h"
#include "assets/webp_async_loader.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/base/random.h"
#include "engine/clips/tween.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/ui/pointer.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/cache.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/install.h"
#include "home/pages/home_icon.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "home/wardrobe/rewards_and_clothes_view.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "home/wardrobe/role_clothes_config.h"
#include "inventory/prop_module.h"
#include "rewards/effect_mgr.h"
#include "tutorial/guide_define.h"
#include "tutorial/guide_main_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<RoleClothsView> RoleClothsViewClass("RoleClothsView");

constexpr int CoinCount = 5;
constexpr int GuideCell = 1;  // in the first list

// The popups in which events give outfits away.
constexpr struct SpecialGet {
    int outfit;
    HomePopup popup;
} RoleIndexToSpecialGetDic[] = {{RoleClothesConfig::SignClothes, {"SignView", PopType::CloseAll, PopupStyle::Custom}},
                                {RoleClothesConfig::ChristmasClothes, {"ChristmasGiftView", PopType::Normal}},
                                {RoleClothesConfig::NewYearClothes, {"NewYearGiftView", PopType::Normal}},
                                {RoleClothesConfig::ValentineClothes, {"ValentineGiftView", PopType::Normal}}};

std::string RoleKey(int outfit) {
    return "UIRole/" + ConfigMgr::Get<RoleClothesConf>().GetUIRole(outfit) + ".prefab";
}

const char* BackgroundKey() {
    return MusicBase::IsShowChristmasBgAndSound() ? AABDefine::RoleClothesChristmasBg : AABDefine::RoleClothesBg;
}

}  // namespace

void PrepareWardrobe() {
    if (Cache.CurScene == SceneType::Game || !RoleClothsView::IsOpen()) return;
    ResMgr::Instance->PrefabGroup.TryPrepare(RoleKey(User().GetRoleIndex()));
    WebpAsyncLoader::Instance().TryPrepare(BackgroundKey());
    ResMgr::Instance->InstantiateGroup.TryPrepare("PopView/AttireCodexView.prefab");  // there may be no UIMgr yet
}

Routine LoadWornOutfit() {
    const std::vector<std::string> keys = {RoleKey(User().GetRoleIndex())};
    co_await ResMgr::Instance->PrefabGroup.WaitLoadGroup(keys);
}

void ReleaseWardrobe() {
    WebpAsyncLoader::Instance().ReleaseSprite(BackgroundKey());
}

bool RoleClothsView::IsOpen() {
    return User().Level >= GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel);
}

void RoleClothsView::OnStart() {
    _iconPos = _iconBg->Position();
    for (const Ref<ClothesList>& list : Lists()) {
        ButtonOf(list->fields.type)->Get<Button>()->onClick.Add({this, [this, list] { OpenList(list); }});
        list->Closer()->OnBlackClicked = {this, &RoleClothsView::CloseLists};
        list->OnSelect.Add({this, &RoleClothsView::OnSelect});
        list->Fill();
    }
    SplashClothesProgress();
    LightListButton(OutfitConf(User().NewClothesIndex).Type);
    _saveBtn->onClick.Add({this, &RoleClothsView::OnSaveClick});
    _buyBtn->onClick.Add({this, &RoleClothsView::OnBuyClick});
    _getBtn->onClick.Add({this, &RoleClothsView::OnGetClick});
    const auto open = [](const char* view, PopType type, PopupStyle style) {
        return [=] { UIMgr::Instance->PopView(view, type, style); };
    };
    ShowIcons(_icons);
    _codexBtn->node->SetOn(true);
    _codexBtn->onClick.Add({this, open("AttireCodexView", PopType::Normal, PopupStyle::Bounce)});
    _attireCoinBar->node->Get<Button>()->onClick.Add({this, open("HelpAttire", PopType::Overlay, PopupStyle::None)});
    _background->SetPicture(WebpAsyncLoader::Instance().GetOrWaitLoad(BackgroundKey()));
    EnumEvent::Register(EventDefine::GetNewClothes, {this, &RoleClothsView::SplashClothesProgress});
    EnumEvent::Register(EventDefine::NewClothesTip, {this, &RoleClothsView::OnNewClothesTip});
    _isStart = true;
    const int first = Runtime().InitClothesIndex();
    Runtime().ResetInitClothesIndex();
    if (first != -1) DressByIndex(first);
}

void RoleClothsView::OnEnable() {
    ShowRole(User().GetRoleIndex());
    _liking = Run(Like());
    if (!_isStart) return;
    _attireEff->SetOn(false);  // left on, it would play again
    _attireCoinBar->UpdateNum();
    for (const Ref<ClothesList>& list : Lists()) list->CloseNow();
    KillTweens(_iconBg.Get());
    _iconBg->SetOn(true);
    _iconBg->SetPosition(_iconPos);
}

// --- The model

void RoleClothsView::ShowRole(int outfit) {
    if (const std::string key = RoleKey(outfit); !_role || _roleKey != key) {
        if (_role) _role->node->Destroy();
        const Ref<Template> model = ResMgr::Instance->PrefabGroup.GetOrWait(key);
        _role = model ? model->Copy(_roleRoot)->Get<RoleUIController>() : nullptr;
        _roleKey = key;
    }
    if (_role) _role->Wear(outfit);
    _roleIndex = outfit;
    RefreshButtons();
}

void RoleClothsView::RestartEffect() {
    _attireEff->SetOn(false);
    _attireEff->SetOn(true);
}

void RoleClothsView::DressByIndex(int outfit) {
    ShowRole(outfit);
    for (const Ref<ClothesList>& list : Lists()) list->Deselect(outfit);  // a selected cell ignores taps
    RestartEffect();
    _liking.End();
    if (node->IsActive()) {
        Run(Greet());
        _liking = Run(Like());
    }
    ClearNewClothesTip();
}

Routine RoleClothsView::Greet() {
    co_await Seconds(0.1);
    if (_role) {
        _role->PlayDressGreet();
    } else {
        LogHelp::LogDebug(LogLabel::System, "_roleUIController == null!!!!");
    }
}

Routine RoleClothsView::Like() {
    while (true) {
        co_await Seconds(LookRandom().Real(6, 12));
        if (!_role) break;
        _role->PlayDressLike();
    }
    LogHelp::LogDebug(LogLabel::System, "_roleUIController == null!!!!");
}

// --- Save, Buy and Get

void RoleClothsView::RefreshButtons() {
    const RoleClothesConfBase& conf = OutfitConf(_roleIndex);
    const bool isWorn = _roleIndex == User().RoleIndex, has = User().IsHaveClothes(_roleIndex);
    const bool canBuy = Inventory().IsEnough(PropID::AttireCoin, conf.Price);
    const bool canGet = User().IsHaveActivityClothes(_roleIndex);
    const bool isSign = _roleIndex == RoleClothesConfig::SignClothes;
    if (!isWorn) _tipRoot->SetOn(false);
    _saveBtn->node->SetOn(!isWorn && has);
    _buyBtn->node->SetOn(!isWorn && !has && SourceOf(_roleIndex) == RoleClothesConfBase::Shop);
    _getBtn->node->SetOn(!isWorn && !has && SourceOf(_roleIndex) == RoleClothesConfBase::Activity);
    _price->node->SetOn(canBuy);
    _greyPrice->node->SetOn(!canBuy);
    _getText->SetOn(canGet && !isSign);
    _signInText->SetOn(canGet && isSign);
    _unavailableText->SetOn(!canGet);
    _price->SetText(std::to_string(conf.Price));
    _greyPrice->SetText(std::to_string(conf.Price));

    _buyBtn->node->Get<Image>()->fields.grey = !canBuy;
    _getBtn->node->Get<Image>()->fields.grey = !canGet;
}

void RoleClothsView::OnSaveClick() {
    if (!User().IsHaveClothes(_roleIndex)) return LogHelp::LogDebug(LogLabel::System, "NO Have This Clothes!!!!");
    if (_roleIndex != User().RoleIndex) _unsorted.insert(_unsorted.end(), {_roleIndex, User().RoleIndex});
    User().SetRoleClothes(_roleIndex);
    if (const auto inRoom = HomeView::Instance->node->GetBelow<RoleUIController>()) inRoom->Wear(_roleIndex);
    for (const Ref<ClothesList>& list : Lists()) list->ShowWorn();
    RefreshButtons();
    RestartEffect();
    SoundBase::Play("attire_replace");
}

void RoleClothsView::OnBuyClick() {
    if (User().IsHaveClothes(_roleIndex)) return LogHelp::LogDebug(LogLabel::System, "Have This Clothes!!!!");
    const int price = OutfitConf(_roleIndex).Price;
    if (!Inventory().Sub(PropID::AttireCoin, price)) {
        LogHelp::LogDebug(LogLabel::System, "No RoleCoins Need: {}", price);
        return ShowTip("^attire_coin.insufficient");
    }
    User().AddClothes(_roleIndex);
    EnumEvent::Dispatch(EventDefine::GetNewClothes);
    OnSaveClick();
    TAManager::AttireClothesGet(_roleIndex, TAAttireClothesFrom::Shop);
    TAManager::AttireCoinsChanged({TAAttireCoinConsume::BuyNewClothes, price});
    Run(ShowPurchase(_roleIndex));
}

Routine RoleClothsView::ShowPurchase(int outfit) {
    const InputBlock block = Block(Input::Touches);
    co_await _attireCoinBar->PlayUse(CoinCount, _buyBtn->node);
    co_await Seconds(0.5);
    ShowBoughtOutfit(outfit, {this, [this] {
                                  RestartEffect();
                                  SoundBase::Play("attire_replace");
                              }});
}

void RoleClothsView::OnGetClick() {
    if (!User().IsHaveActivityClothes(_roleIndex)) return ShowTip("^attire_limited");
    const auto gift = std::ranges::find(RoleIndexToSpecialGetDic, _roleIndex, &SpecialGet::outfit);
    if (gift == std::end(RoleIndexToSpecialGetDic)) return;
    if (_roleIndex == RoleClothesConfig::SignClothes) MainView::Instance->OnBackMain();
    UIMgr::Instance->PopView(gift->popup.view, gift->popup.type, gift->popup.style);
}

void RoleClothsView::ShowTip(const char* key) {
    if (_tipRoot->IsOn()) return;
    _tipText->SetKey(key);
    EffectMgr::OpenTip(_tipRoot, nullptr);
}

// --- The lists

void RoleClothsView::SplashClothesProgress() {
    LogHelp::LogDebug(LogLabel::System, "SplashClothesProgress!!!");
    for (const Ref<ClothesList>& list : Lists()) {
        const int type = list->fields.type;
        const auto owned =
            std::ranges::count(User().RoleClothesList, type, [](int outfit) { return OutfitConf(outfit).Type; });
        ButtonOf(type)->Find("Bg/Txt")->Get<Text>()->SetText(fmt::format("{}/{}", owned, list->Outfits().size()));
    }
}

void RoleClothsView::ReSortingClothesList(int outfit) {
    for (const Ref<ClothesList>& list : Lists()) {
        if (_isStart && list->fields.type == OutfitConf(outfit).Type) list->ReSort({outfit});
    }
    if (outfit == _roleIndex) RefreshButtons();
}

void RoleClothsView::OnSelect(int outfit) {
    DressByIndex(outfit);
    if (_guideView && !_guiding && _list1->Outfits()[GuideCell] == outfit) _guiding = Run(ShowGuideView3());
}

void RoleClothsView::OpenList(Ref<ClothesList> list) {
    for (const Ref<ClothesList>& other : Lists()) other->CloseNow();
    list->Open().Then(this, [this] {
        if (_guideView) ShowGuideView2();
    });
    KillTweens(_iconBg.Get());
    Move(_iconBg, _iconPos + ClothesList::Away, ClothesList::SlideTime).Then(this, [this] { _iconBg->SetOn(false); });
}

bool RoleClothsView::CloseLists() {
    const Ref<Node> pressed = TopmostAt(GameInput().First()->position);
    const bool isBlank = !UIMgr::Instance->HasPopView() && !(pressed && pressed->GetAbove<Control>());
    if (!isBlank) return true;
    const std::vector<int> changed = std::exchange(_unsorted, {});
    for (const Ref<ClothesList>& list : Lists()) {
        list->Close();
        if (!changed.empty()) list->ReSort(changed);
    }
    KillTweens(_iconBg.Get());
    _iconBg->SetOn(true);
    Move(_iconBg, _iconPos, ClothesList::SlideTime).Delay(ClothesList::SlideGap);
    return true;
}

// --- Badges of the list buttons. At most one is visible.

void RoleClothsView::LightListButton(int type) {
    if (type < 0) return;
    for (int button : {1, 2}) ButtonOf(button)->Find("GameObject")->SetOn(button == type);
}

void RoleClothsView::OnNewClothesTip() {
    LightListButton(OutfitConf(User().NewClothesIndex).Type);
    ReSortingClothesList(User().NewClothesIndex);
}

void RoleClothsView::ClearNewClothesTip() {
    if (User().NewClothesIndex != _roleIndex) return;
    const int type = OutfitConf(_roleIndex).Type;
    if (const Ref<Node> button = ButtonOf(type); button && !_newOrHotTypes.contains(type)) {
        button->Find("GameObject")->SetOn(false);
    }
    EnumEvent::Dispatch(EventDefine::CloseNewClothesTip);  // before the reset: listeners read NewClothesIndex
    User().FinishNewClothesTip();
}

void RoleClothsView::ShowNewOrHotClothesRedTip(int type) {
    _newOrHotTypes.insert(type);
    LightListButton(type);
}

void RoleClothsView::HideNewOrHotClothesRedTip(int type) {
    _newOrHotTypes.erase(type);
    if (OutfitConf(User().NewClothesIndex).Type != type) LightListButton(0);
}

// --- The guide: the first list's button, an outfit in it, Save

void RoleClothsView::JudgeShowClothesGuide() {
    if (!GuideDefine::IsGuideOpen || User().IsFinishRoleGuide || _guideView || _guiding) return;
    _guiding = Run(ShowGuideView1());
}

Routine RoleClothsView::ShowGuideView1() {
    const InputBlock block = Block(Input::Touches);
    co_await Seconds(0.5);
    if (!MainView::Instance->IsInClothesView() || UIMgr::Instance->HasPopView() || !_iconBg->IsOn()) co_return;
    LogHelp::LogDebug(LogLabel::System, "ShowGuideView1!!");
    _guideView = GuideMainView::Add(*this);
    if (!_guideView) co_return;
    const Ref<Node> button = ButtonOf(1);
    _guideView->SetGuideExplainTxt("^attire_guide02");
    _guideView->SetExplainTxtPos({-7, -100});
    _guideView->SetGuideBtnWithArrow(button, button->WorldPosition() + Point{-1.5f, -1}, {20, 20}, 300);
}

void RoleClothsView::ShowGuideView2() {
    LogHelp::LogDebug(LogLabel::System, "ShowGuideView2!!");
    const Ref<Node> cell = _list1->Cell(GuideCell);
    if (!cell) return _guideView->EndGuide();
    _guideView->SwitchOff(_list1->Closer());
    _guideView->SetGuideExplainTxt("^attire_guide03");
    _guideView->SetExplainTxtPos({-7, -300});
    _guideView->SetGuideBtnWithArrow(cell, cell->WorldPosition() + Point{-2, -1}, {20, 20}, 300);
}

Routine RoleClothsView::ShowGuideView3() {
    LogHelp::LogDebug(LogLabel::System, "ShowGuideView3");
    _guideView->GuideOver(false);
    co_await Seconds(0.2);
    if (!_guideView) co_return;  // the player was led to another page
    LogHelp::LogDebug(LogLabel::System, "ShowGuideView3!!");
    const Ref<Node> save = _saveBtn->node;
    _guideView->HideGuideExplainTxt();
    _guideView->SetGuideBtnWithArrow(save, save->WorldPosition() + Point{-1.5f, 2}, {10, -20}, 220);
    _guideView->SetTouchEndGuide({this, [] { User().FinishRoleGuide(); }});
}
