// The main GM (developer) panel at home: edits saved data and opens the panels of individual features.
#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <sstream>
#include <utility>

#include "core/log_help.h"
#include "core/vl_string.h"
#include "devtools/function_mgr.h"
#include "devtools/gm/gm_panel.h"
#include "devtools/install.h"
#include "engine/platform/application.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/ui/text_input.h"
#include "events/collect/collect_act_module.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_room.h"
#include "foundation/cache.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/main_loader.h"
#include "home/pages/home_icon.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "inventory/prop_module.h"
#include "scenes/loading_mgr.h"
#include "services/ads/ads_module.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/on_off_bar.h"

namespace {

using enum PropID;
constexpr std::array NotForAll = {BigGold, HandfulGold, RoleClothes, GoldPass, Medal, GiftKey};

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

// --- Handlers that don't use the panel

void OnCheatPropAdd() {
    for (const PropID item : AllPropIDs) {
        if (std::ranges::count(NotForAll, item) == 0) Inventory().Add(item, 10, true);
    }
}

void OnCheatClearProp() {
    for (const PropID item : AllPropIDs) {
        if (const int count = Inventory().GetPropNum(item)) Inventory().Sub(item, count);
        if (PropModule::IsCdPropItem(item)) {
            Inventory().SubInfiniteItem(item, int(Inventory().GetInfiniteItemTime(item)));
        }
    }
    User().CloseInfiniteEnergy();
}

// With the room as it is saved now: the loaded one would be shown again.
Routine ReloadHome() {
    co_await LoadingMgr::DropLoadingView();
    MainLoader::Instance().CurRoomLoader().Release();
    co_await MainLoader::Instance().WaitLoadRoomRes();
    LoadingMgr::ReloadMain();
}

void InitUserData() {
    AreaProgress().ResetData(1);
    User().SetPraiseInit();
    User().InitSignTestData();
    User().Save();
    CollectEvent().Clear();
    UIMgr::Instance->Run(ReloadHome());
}

void AddProp(int num) {
    for (const PropID item : {RocketGun, RainbowBall, Whirlwind}) Inventory().Add(item, num, true);
}

void AddStar(int num) {
    Inventory().Add(Star, num, true);
}

// Field `index` of `text`, or empty if it has too few fields.
std::string PieceOf(const std::string& text, char separator, int index) {
    std::istringstream from(text);
    std::string piece;
    for (int i = 0; i <= index; i++) {
        if (!std::getline(from, piece, separator)) return "";
    }
    return piece;
}

// Takes an item id and a count, e.g. "1 500".
void AddItem(const std::string& itemStr) {
    const auto item = VLString::ParseInteger(PieceOf(itemStr, ' ', 0));
    const auto count = VLString::ParseInteger(PieceOf(itemStr, ' ', 1));
    if (!item || !count || !std::in_range<int>(*item) || !std::in_range<int>(*count)) return;
    Inventory().Add(PropID(*item), int(*count), true);
}

class GmView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitSelectBar();
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        ShowTreasurelevel();
        ShowCurKeyNum();
        ShowCurGiftLevel();
        ShowABTestGroup();
        ShowBoom2rNum();
    }

    // --- The command line: "command" or "command:argument"

    void PmAffirmClick() {
        std::string text = _pmInput->Words();
        std::ranges::transform(text, text.begin(), [](unsigned char character) { return std::tolower(character); });
        const std::string command = PieceOf(text, ':', 0);
        if (command == "add") AddItem(PieceOf(text, ':', 1));
        if (command == "addstar") AddStar(50);
        if (command == "addprop") AddProp(50);
        if (command == "clearcollect") CollectEvent().Clear();
    }

    // --- Buttons that take a number

    void JumpLevel() {
        const int level = Number();
        if (level < 1) return;
        if (Garden().IsInTreasureRoom) {
            Garden().GmSetGiftLevel(level);
            TreasureRoom::Instance->UpdateTreasureLevels();
        } else {
            User().SetLevel(level);
            User().Save();
            TreasureRoom::Instance->JudgeTreasureOpen();
        }
        HomeView::Instance->UpdateLevels();
        JudgeIcons();
    }

    void JumpRoom() {
        const int area = Number();
        if (!ConfigMgr::Get<AreaConf>().Find(area)) return;
        AreaProgress().ResetData(area);
        QuitApplication();
    }

    void SetBoom2rNum() {
        if (Number() > 0) Cache.Boom2rBallNum = Number();
        ShowBoom2rNum();
    }

    // --- The garden

    void SetLastGiftLevel() {
        Garden().SetLastGiftLevel();
        ShowTreasurelevel();
    }
    void AddKey() { AddKeys(5); }
    void GiftUp() {
        AddKeys(Garden().ReturnTreasureKeyNeed());
        if (Garden().IsInTreasureRoom) TreasureRoom::Instance->UpdateGiftPro();
    }
    void AddMedal() {
        Inventory().AddMedal(5);
        if (MedalBtn::Instance) MedalBtn::Instance->UpdateProgress();
    }
    void ResetTreasureGift() {
        Garden().GmResetGift();
        ShowCurKeyNum();
        ShowCurGiftLevel();
        if (TreasureGift::Instance) TreasureGift::Instance->InitProgress();
    }
    void ResetMedal() {
        Garden().GmResetMedal();
        if (MedalBtn::Instance) MedalBtn::Instance->InitProgress();
        UIMgr::Instance->PopView("MedalView", PopType::Normal, PopupStyle::Bounce);
    }

    // Hides the GM button until the home scene is loaded again.
    void OnHideGmView() {
        MainView::Instance->HideGmView();
        CloseGmPanel();
    }

private:
    void InitSelectBar() {
        Bind(_skillBar, FunctionMgr::GetSkillEnergy(), FunctionMgr::SetSkillEnergy);
        Bind(_dropBar, FunctionMgr::GetDropEnergy(), FunctionMgr::SetDropEnergy);
        Bind(_collectBar, FunctionMgr::GetCollectBall(), FunctionMgr::SetCollectBall);
    }
    void Bind(const Ref<OnOffBar>& bar, bool isOn, void (*store)(bool)) {
        bar->SetOnOff(isOn);
        bar->SetChangeListener({this, [store](bool on) { store(on); }});
    }

    int Number() const { return VLString::IntValue(_levelInput->Words()); }

    void AddKeys(int count) {
        LogHelp::LogDebug(LogLabel::Editor, "AddKey!!");
        Inventory().Add(GiftKey, count);
        ShowCurKeyNum();
    }

    static void ShowIfGardenOpen(const Ref<Text>& label, const std::string& text) {
        label->SetText(Garden().IsOpenTreasure ? text : "未开启通关礼包活动");
    }
    void ShowTreasurelevel() {
        ShowIfGardenOpen(_treasureLevel, fmt::format("当前随机关卡：{}, 剩余关卡：{}", Garden().CurRangeLevel,
                                                     Garden().GiftLevelRangeList.size()));
    }
    void ShowCurKeyNum() {
        ShowIfGardenOpen(_keyNumText, fmt::format("当前钥匙数量：{}", Inventory().GetPropNum(GiftKey)));
    }
    void ShowCurGiftLevel() { ShowIfGardenOpen(_giftLevel, fmt::format("当前礼包等级：{}", Garden().GiftAwardLevel)); }

    void ShowABTestGroup() {
        const ABTestData& groups = User().ABTestData;
        _groups->SetText(fmt::format("{} === {}", GroupText(groups.TestLevel), TagText(groups.TestTag)));
    }

    void ShowBoom2rNum() { _boom2rNum->SetText(fmt::format("连胜球数:{}", Cache.Boom2rBallNum)); }

    Part<TextInput> _levelInput{this, "LevelInput"}, _pmInput{this, "PmInput"};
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
    {"OnCheatPropAdd", OnCheatPropAdd},
    {"OnCheatClearProp", OnCheatClearProp},
    {"AddInfiniteLife", [] { User().AddInfiniteTime(100); }},
    {"InitUserData", InitUserData},
    {"ResetAD", [] { Ads().ResetAdNum(); }},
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
    World::Scene()->Find("UICanvas/GmBtn")->SetOn(Cache.IsWithTools);
}
