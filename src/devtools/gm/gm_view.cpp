// The developers' panel at home: changes what is saved, and leads to the panels of single features.
#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <sstream>

#include "core/vl_string.h"
#include "devtools/function_mgr.h"
#include "devtools/gm/gm_panel.h"
#include "devtools/install.h"
#include "engine/platform/application.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/ui/input.h"
#include "events/collect/collect_act_module.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_room.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "home/area_conf.h"
#include "home/area_module.h"
#include "home/home_icon.h"
#include "home/home_view.h"
#include "rewards/prop_module.h"
#include "scenes/loading_mgr.h"
#include "services/ads_module.h"
#include "ui/on_off_bar.h"
#include "ui/ui_mgr.h"

namespace {

using enum PropID;
constexpr std::array Items = {None,
                              Gold,
                              Star,
                              Life,
                              InfiniteLife,
                              InfiniteThreeBall,
                              InfiniteFiveMoves,
                              InfiniteEnergy,
                              DoubleReward,
                              ThreeBallBooster,
                              FiveMovesBooster,
                              EnergyBooster,
                              ThreeMovesBooster,
                              RocketGun,
                              RainbowBall,
                              Whirlwind,
                              Medal,
                              GiftKey,
                              BigGold,
                              AddMove,
                              Tomato,
                              Juice,
                              HandfulGold,
                              AttireCoin,
                              RoleClothes,
                              GoldPass,
                              Moves};
constexpr std::array NotForAll = {BigGold, HandfulGold, RoleClothes, GoldPass, Medal, GiftKey};

PropModule& Inventory() {
    return DataManager::Get<PropModule>();
}
GiftBagModule& Garden() {
    return DataManager::Get<GiftBagModule>();
}

Ref<Node> GmBtn() {
    return World::Scene()->Find("UICanvas/GmBtn");
}

class GmBtnCtrl final : public Component {
public:
    void OnStart() override { node->Get<Button>()->onClick.Add({this, &GmBtnCtrl::OnClicked}); }

private:
    void OnClicked() {
        if (!HomeView::Instance->IsBusy()) HomeView::Instance->Open({"GmView"});
    }
};
const Registered<GmBtnCtrl> GmBtnCtrlClass("GmBtnCtrl");

const char* GroupText(ABTestLevel group) {
    switch (group) {
        case ABTestLevel::None:
            return "ABTest: None";
        case ABTestLevel::LevelA_Default:
            return "ABTest: A";
        case ABTestLevel::LevelB_New:
            return "ABTest: B";
        default:
            return "ABTest: Unknow";
    }
}

const char* TagText(ABTestTag tag) {
    constexpr std::array Texts = {"ABTag: None",
                                  "ABTag: Unknow",
                                  "ABTag: Unknow",
                                  "ABTag: A Slow",
                                  "ABTag: B Fast",
                                  "ABTag: A OpenRace",
                                  "ABTag: B CloseRace",
                                  "ABTag: A OpenMagicBox",
                                  "ABTag: B CloseMagicBox",
                                  "ABTag: A Launcher_Close",
                                  "ABTag: B Launcher_Open"};
    return size_t(tag) < Texts.size() ? Texts[size_t(tag)] : "ABTag: Unknow";
}

// --- What needs nothing of the panel

void AddOfEach() {
    for (const PropID item : Items) {
        if (std::ranges::count(NotForAll, item) == 0) Inventory().Add(item, 10, true);
    }
}

void TakeAll() {
    for (const PropID item : Items) {
        if (const int count = Inventory().GetPropNum(item)) Inventory().Sub(item, count);
        if (PropModule::IsCdPropItem(item))
            Inventory().SubInfiniteItem(item, int(Inventory().GetInfiniteItemTime(item)));
    }
    User().CloseInfiniteEnergy();
}

void ResetProgress() {
    UserModule& user = User();
    DataManager::Get<AreaModule>().ResetData(1);
    user.IsFinishFirstPraise = false;
    user.PraiseNum = user.SignNum = 0;
    user.SignDayTime = user.RefreshSignTime = 0;
    user.Save();
    DataManager::Get<CollectActModule>().Clear();
    LoadingMgr::LoadMain();
}

void AddBoosters() {
    for (const PropID item : {RocketGun, RainbowBall, Whirlwind}) Inventory().Add(item, 50, true);
}

// "1 500": the item and how many.
void AddItem(const std::string& words) {
    std::istringstream from(words);
    int item = 0, count = 0;
    if (from >> item >> count) Inventory().Add(PropID(item), count, true);
}

class GmView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        Bind(_skillBar, FunctionMgr::SkillEnergy);
        Bind(_dropBar, FunctionMgr::DropEnergy);
        Bind(_collectBar, FunctionMgr::CollectBall);
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        ShowTreasure();
        ShowBoom2rNum();
        const ABTestData& groups = User().ABTestData;
        _groups->SetText(fmt::format("{} === {}", GroupText(groups.TestLevel), TagText(groups.TestTag)));
    }

    // --- The command line: "command" or "command:argument"

    void PmAffirmClick() {
        std::string words = _pmInput->Words();
        std::ranges::transform(words, words.begin(), [](unsigned char letter) { return std::tolower(letter); });
        const size_t colon = std::min(words.find(':'), words.size());
        const std::string command = words.substr(0, colon);
        if (command == "add") AddItem(words.substr(std::min(colon + 1, words.size())));
        if (command == "addstar") Inventory().Add(Star, 50, true);
        if (command == "addprop") AddBoosters();
        if (command == "clearcollect") DataManager::Get<CollectActModule>().Clear();
    }

    // --- Buttons that take a number

    void JumpLevel() {
        const int level = Number();
        if (level < 1) return;
        if (Garden().IsInTreasureRoom) {
            Garden().GmSetGiftLevel(level);
            TreasureRoom::Instance->UpdateTreasureLevels();
        } else {
            User().Level = level;
            User().Save();
        }
        HomeView::Instance->UpdateLevels();
        JudgeIcons();
    }

    void JumpRoom() {
        const int area = Number();
        if (!ConfigMgr::Get<AreaConf>().Find(area)) return;
        DataManager::Get<AreaModule>().ResetData(area);
        QuitApplication();
    }

    void SetBoom2rNum() {
        if (Number() > 0) Cache.Boom2rBallNum = Number();
        ShowBoom2rNum();
    }

    // --- The garden

    void SetLastGiftLevel() {
        Garden().SetLastGiftLevel();
        ShowTreasure();
    }
    void AddKey() { AddKeys(5); }
    void GiftUp() { AddKeys(Garden().ReturnTreasureKeyNeed()); }
    void AddMedal() {
        Inventory().AddMedal(5);
        if (MedalBtn::Instance) MedalBtn::Instance->UpdateProgress();
    }
    void ResetTreasureGift() {
        Garden().GmResetGift();
        ShowTreasure();
        JudgeIcons();
    }
    void ResetMedal() {
        Garden().GmResetMedal();
        if (MedalBtn::Instance) MedalBtn::Instance->InitProgress();
        UIMgr::Instance->PopView("MedalView", PopType::Normal, PopupStyle::Bounce);
    }

    void OnHideGmView() {
        GmBtn()->SetOn(false);
        CloseGmPanel();
    }

private:
    void Bind(const Ref<OnOffBar>& bar, const DeveloperSwitch& which) {
        bar->SetOnOff(which.IsOn());
        bar->SetChangeListener({this, [which](bool on) { which.Set(on); }});
    }

    int Number() const { return VLString::IntValue(_levelInput->Words()); }

    void AddKeys(int count) {
        Inventory().Add(GiftKey, count);
        ShowTreasure();
        JudgeIcons();
    }

    void ShowTreasure() {
        const GiftBagModule& garden = Garden();
        const auto show = [&](const Ref<Text>& text, const std::string& words) {
            text->SetText(garden.IsOpenTreasure ? words : "未开启通关礼包活动");
        };
        show(_treasureLevel,
             fmt::format("当前随机关卡：{}, 剩余关卡：{}", garden.CurRangeLevel, garden.GiftLevelRangeList.size()));
        show(_keyNumText, fmt::format("当前钥匙数量：{}", Inventory().GetPropNum(GiftKey)));
        show(_giftLevel, fmt::format("当前礼包等级：{}", garden.GiftAwardLevel));
    }

    void ShowBoom2rNum() { _boom2rNum->SetText(fmt::format("连胜球数:{}", Cache.Boom2rBallNum)); }

    Part<Input> _levelInput{this, "LevelInput"}, _pmInput{this, "PmInput"};
    Part<Text> _groups{this, "Bg/ABtestGroup"};
    Part<OnOffBar> _skillBar{this, "Bg/Scroll View/Viewport/Content/SkillOnOffButton"};
    Part<OnOffBar> _dropBar{this, "Bg/Scroll View/Viewport/Content/DropOnOffButton"};
    Part<OnOffBar> _collectBar{this, "Bg/Scroll View/Viewport/Content/CollectOnOff"};
    Part<Text> _treasureLevel{this, "Bg/Scroll View/Viewport/Content/SubGiftLevelBtn/ShowGiftLevel"};
    Part<Text> _keyNumText{this, "Bg/Scroll View/Viewport/Content/AddKey/KeyNumTxt"};
    Part<Text> _giftLevel{this, "Bg/Scroll View/Viewport/Content/GiftUp/GiftLevelTxt"};
    Part<Text> _boom2rNum{this, "Bg/Scroll View/Viewport/Content/SetBoom2rNum/Text"};
};

const Registered<GmView> GmViewClass("GmView");

const Operation<GmView> GmViewOperations[] = {
    {"PmAffirmClick", &GmView::PmAffirmClick},
    {"JumpLevel", &GmView::JumpLevel},
    {"JumpRoom", &GmView::JumpRoom},
    {"SetBoom2rNum", &GmView::SetBoom2rNum},
    {"SetLastGiftLevel", &GmView::SetLastGiftLevel},
    {"AddKey", &GmView::AddKey},
    {"GiftUp", &GmView::GiftUp},
    {"AddMedal", &GmView::AddMedal},
    {"ResetTreasureGift", &GmView::ResetTreasureGift},
    {"ResetMedal", &GmView::ResetMedal},
    {"OnHideGmView", &GmView::OnHideGmView},
    {"AddGoldBtn", [] { Inventory().Add(Gold, 100'000, true); }},
    {"OnAddGold1000", [] { Inventory().Add(Gold, 1000, true); }},
    {"OnAddRoleCoin1000", [] { Inventory().Add(AttireCoin, 1000, true); }},
    {"OnCheatPropAdd", AddOfEach},
    {"OnCheatClearProp", TakeAll},
    {"AddInfiniteLife", [] { User().AddInfiniteTime(100); }},
    {"InitUserData", ResetProgress},
    {"ResetAD", [] { DataManager::Get<AdsModule>().ResetData(); }},
    {"ResetTreasure",
     [] {
         Garden().ResetGiftBagData();
         QuitApplication();
     }},
    {"OnOpenEditor", LoadingMgr::LoadEditorPage},
    {"OpenGmFuncView", OpensPopup("GmFuncView", PopType::CloseAll)},
    {"OpenGmFuncPiggyView", OpensPopup("GmFuncPiggyView", PopType::CloseAll)},
    {"OpenGmFuncCakeView", OpensPopup("GmFuncCakeView", PopType::CloseAll)},
    {"OpenGmFuncMagicHatView", OpensPopup("GmFuncMagicView", PopType::CloseAll)},
    {"OpenGmFuncSkillConfView", OpensPopup("GmFuncSkillConfView", PopType::CloseAll)},
    {"OpenGmFuncRaceView", OpensPopup("GmFuncRaceView", PopType::CloseAll)},
    {"OpenGmFuncGoldPassView", OpensPopup("GmFuncGoldPassView", PopType::CloseAll)},
    {"OpenGmFuncChristmasView", OpensPopup("GmFuncChristmasView", PopType::CloseAll)},
    {"OpenGmFuncNewYearView", OpensPopup("GmFuncNewYearView", PopType::CloseAll)},
    {"OpenGmFuncValentineView", OpensPopup("GmFuncValentineView", PopType::CloseAll)},
    {"OpenGmFuncReturnRewardsView", OpensPopup("GmFuncReturnRewardsView", PopType::CloseAll)},
    {"OpenGmFuncGachaView", OpensPopup("GmFuncGachaView", PopType::CloseAll)},
    {"OpenGmFuncWinSteakView", OpensPopup("GmFuncWinSteakView", PopType::CloseAll)},
    {"OpenGmFuncNewComeView", OpensPopup("GmFuncNewComeView", PopType::CloseAll)},
    {"OpenTestView", OpensPopup("TestView", PopType::CloseAll)},
    {"TestRemoteConfig", OpensPopup("TestViewRemote", PopType::CloseAll)},
    {"OpenDiagnosticsView", OpensPopup("DiagnosticsView", PopType::CloseAll)},
    {"OpenLanguageView", OpensPopup("LanguageView", PopType::CloseAll)},
};

}  // namespace

void ShowGmButton() {
    GmBtn()->SetOn(Cache.IsWithTools);
}
