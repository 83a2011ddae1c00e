#include "rewards/prop_view.h"

#include "assets/dynamic_atlas.h"
#include "assets/webp_async_loader.h"
#include "core/log_help.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_conf.h"

std::string NameOf(PropID id) {
    using enum PropID;
    constexpr std::pair<PropID, std::string_view> Names[] = {{Gold, "Gold"},
                                                             {Star, "Star"},
                                                             {Life, "Life"},
                                                             {InfiniteLife, "InfiniteLife"},
                                                             {InfiniteThreeBall, "InfiniteThreeBall"},
                                                             {InfiniteFiveMoves, "InfiniteFiveMoves"},
                                                             {InfiniteEnergy, "InfiniteEnergy"},
                                                             {DoubleReward, "DoubleReward"},
                                                             {ThreeBallBooster, "ThreeBallBooster"},
                                                             {FiveMovesBooster, "FiveMovesBooster"},
                                                             {EnergyBooster, "EnergyBooster"},
                                                             {ThreeMovesBooster, "ThreeMovesBooster"},
                                                             {RocketGun, "RocketGun"},
                                                             {RainbowBall, "RainbowBall"},
                                                             {Whirlwind, "Whirlwind"},
                                                             {Medal, "Medal"},
                                                             {GiftKey, "GiftKey"},
                                                             {BigGold, "BigGold"},
                                                             {AddMove, "AddMove"},
                                                             {Tomato, "Tomato"},
                                                             {Juice, "Juice"},
                                                             {HandfulGold, "HandfulGold"},
                                                             {AttireCoin, "AttireCoin"},
                                                             {RoleClothes, "RoleClothes"},
                                                             {GoldPass, "GoldPass"},
                                                             {Moves, "Moves"}};
    for (const auto& [item, name] : Names) {
        if (item == id) return std::string(name);
    }
    return std::to_string(int(id));  // gift boxes have no name
}

namespace {

constexpr float LongDurationScale = 0.8f;  // of the text's size, for "1h30m"
constexpr double CountUpTime = 1.5;

struct Amount {
    const char* node;
    std::string text;
};

Amount AmountOf(PropID id, int num, bool isWorld) {
    const std::string plain = std::to_string(num);
    if (id == PropID::BigGold) return {"BigGoldNum", plain};
    if (id == PropID::HandfulGold && !isWorld) return {"GoldPassNum", plain};
    switch (ConfigMgr::Get<PropConf>().GetPropType(id)) {
        case PropType::Gold:
        case PropType::AttireCoins:
            return {"GoldNum", plain};
        case PropType::GoldPass:
            return isWorld ? Amount{"Num", "x" + plain} : Amount{"GoldPassNum", plain + "d"};
        case PropType::LimitTime:
            return {"TimeLimit/Time", DurationText(num)};
        case PropType::Infinitelife:
        case PropType::InfiniteProp:
            return {"Limit/Time", DurationText(num)};
        case PropType::Gift:
            return {"Num", num < 2 ? "" : "x" + plain};
        default:
            return {"Num", "x" + plain};
    }
}

// Cycles the four boosters' icons on its image; its clip calls OnFlickerMiddle while the picture is out of sight.
class ImageFlickerCtrl final : public Component {
public:
    void OnStart() override { SetSprite(); }
    void OnFlickerMiddle() {
        _index = (_index + 1) % GlobalConfig::BoosterPropId.size();
        SetSprite();
    }

private:
    void SetSprite() { node->Get<Image>()->SetPicture(PropView::SmallPicture(GlobalConfig::BoosterPropId[_index])); }
    size_t _index = 0;
};
const Registered<ImageFlickerCtrl> ImageFlickerCtrlClass("ImageFlickerCtrl");
const Operation<ImageFlickerCtrl> FlickerMiddle("OnFlickerMiddle", &ImageFlickerCtrl::OnFlickerMiddle);

}  // namespace

bool IsGold(PropID id) {
    return id == PropID::Gold || id == PropID::HandfulGold || id == PropID::BigGold;
}

std::string RoughDurationText(int seconds) {
    return seconds >= 3600 ? std::to_string(seconds / 3600) + "h" : std::to_string(seconds / 60) + "m";
}

std::string DurationText(int seconds) {
    const int minutes = seconds / 60, hours = minutes / 60, rest = minutes % 60;
    if (rest == 0) return std::to_string(hours) + "h";
    return (hours ? std::to_string(hours) + "h" : "") + std::to_string(rest) + "m";
}

Picture PropView::SmallPicture(PropID id) {
    const std::string name = ConfigMgr::Get<PropConf>().GetIconName(id);
    const std::string key = "Props/" + name + ".bytes";
    if (Picture::Exists(key)) return DynamicAtlasMgr::Instance().PropsAtlas().TryGetSingleSprite(key);
    LogError("PropFactory.GetPropSprite create fail key = {}", key);
    return {};
}

Picture PropView::LargePicture(PropID id) {
    const std::string name = ConfigMgr::Get<PropConf>().GetBigIconName(id);
    return name.empty() ? Picture() : Picture("Icon/" + name);
}

void PropView::ReadyWebpIcon(PropID id) {
    const std::string name = ConfigMgr::Get<PropConf>().GetBigIconName(id);
    if (!name.empty()) WebpAsyncLoader::Instance().TryPrepare("Icon/" + name + ".bytes");
}

bool PropView::IsWorld() const {
    const Ref<Node> icon = node->Find("Icon");
    return icon && icon->Get<Sprite>();
}

Ref<PropView> PropView::Show(Ref<Node> slot, PropID id, int num, bool isLarge) {
    const Ref<PropView> known = slot->Get<PropView>(), view = known ? known : slot->Add<PropView>();
    view->_id = id;
    view->_num = num;
    slot->SetOn(true);
    for (const Ref<Node>& child : slot->Children()) child->SetOn(false);
    if (const Ref<Node> icon = slot->Find("Icon")) {
        icon->Get<PictureComponent>()->SetPicture(isLarge ? LargePicture(id) : SmallPicture(id));
        icon->SetOn(true);
    }
    view->ShowAmount();
    return view;
}

void PropView::ShowAmount() {
    _countUp.Kill();
    if (const Ref<Text> shrunk = std::exchange(_shrunk, nullptr)) shrunk->fields.size /= LongDurationScale;
    const Amount amount = AmountOf(_id, _num, IsWorld());
    const Ref<Node> label = node->Find(amount.node);
    if (!label) return;
    const Ref<Text> text = label->Get<Text>();
    text->SetText(amount.text);
    const bool isDuration = label->Parent() != node;
    (isDuration ? label->Parent() : label.Get())->SetOn(true);
    if (isDuration && _num >= 3600 && _num / 60 % 60 != 0) {
        text->fields.size *= LongDurationScale;
        _shrunk = text;
    }
    if (IsWorld() && IsGold(_id) && _id != PropID::BigGold) {
        text->SetText("0");
        _countUp =
            TweenValue(text, 0, _num, CountUpTime, [text](float gold) { text->SetText(std::to_string(int(gold))); });
    }
}

std::vector<Ref<PropView>> PropView::ShowList(Ref<Node> root, std::span<const Reward> rewards) {
    std::vector<Ref<PropView>> views;
    for (size_t i = 0; i < rewards.size(); i++) {
        const auto [id, num] = rewards[i];
        LogHelp::LogDebug(LogLabel::System, "ShowGiftList[] ->{} {}", NameOf(id), num);
        if (const Ref<Node> slot = root->Find(std::to_string(i + 1))) {
            views.push_back(Show(slot, id, num));
        } else {
            const bool isWorld = !views.empty() && views.front()->IsWorld();
            LogHelp::LogError(LogLabel::System, "{} node error index ={}", isWorld ? "TreasureGife" : "ShowTipGiftList",
                              i);
        }
    }
    return views;
}

void PropView::Tint(float light) {
    const Color color{light, light, light, 1};
    for (const auto& picture : node->GetAllBelow<PictureComponent>()) {
        picture->fields.color = color;
        picture->fields.grey = light < 1;  // the duotone turns the dark tint into a faded lilac
    }
    for (const auto& text : node->GetAllBelow<Text>()) text->fields.color = color;
}
