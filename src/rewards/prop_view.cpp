#include "rewards/prop_view.h"

#include "engine/base/log.h"
#include "engine/graphics/image.h"
#include "engine/text/text.h"
#include "foundation/config_mgr.h"
#include "rewards/prop_conf.h"

namespace {

struct Amount {
    const char* node;
    std::string text;
};

Amount AmountOf(PropID id, int num) {
    const std::string plain = std::to_string(num);
    if (id == PropID::BigGold) return {"BigGoldNum", plain};
    if (id == PropID::HandfulGold) return {"GoldPassNum", plain};
    switch (ConfigMgr::Get<PropConf>().GetPropType(id)) {
        case PropType::Gold:
        case PropType::AttireCoins:
            return {"GoldNum", plain};
        case PropType::GoldPass:
            return {"GoldPassNum", plain + "d"};
        case PropType::LimitTime:
            return {"TimeLimit/Time", RewardTime(num)};
        case PropType::Infinitelife:
        case PropType::InfiniteProp:
            return {"Limit/Time", RewardTime(num)};
        case PropType::Gift:
            return {"Num", num < 2 ? "" : "x" + plain};
        default:
            return {"Num", "x" + plain};
    }
}

}  // namespace

std::string RewardTime(int seconds) {
    const int minutes = seconds / 60, hours = minutes / 60, rest = minutes % 60;
    if (rest == 0) return std::to_string(hours) + "h";
    return (hours ? std::to_string(hours) + "h" : "") + std::to_string(rest) + "m";
}

Picture PropView::SmallPicture(PropID id) {
    const std::string name = ConfigMgr::Get<PropConf>().GetIconName(id);
    return name.empty() ? Picture() : Picture("Props/" + name);
}

Picture PropView::LargePicture(PropID id) {
    const std::string name = ConfigMgr::Get<PropConf>().GetBigIconName(id);
    return name.empty() ? Picture() : Picture("Icon/" + name);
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
    const Amount amount = AmountOf(id, num);
    if (const Ref<Node> text = slot->Find(amount.node)) {
        text->Get<Text>()->SetText(amount.text);
        Node* const plate = text->Parent();
        (plate == slot.Get() ? *text : *plate).SetOn(true);
    }
    return view;
}

std::vector<Ref<PropView>> PropView::ShowList(Ref<Node> root, std::span<const int> rewards) {
    std::vector<Ref<PropView>> views;
    for (size_t i = 0; i + 1 < rewards.size(); i += 2) {
        if (const Ref<Node> slot = root->Find(std::to_string(i / 2 + 1))) {
            views.push_back(Show(slot, PropID(rewards[i]), rewards[i + 1]));
        } else {
            LogError("{} has no place for its reward {}", root->Path(), i / 2 + 1);
        }
    }
    return views;
}

void PropView::Tint(float light) {
    const Color color{light, light, light, 1};
    for (const auto& picture : node->GetAllBelow<PictureComponent>()) picture->fields.color = color;
    for (const auto& text : node->GetAllBelow<Text>()) text->fields.color = color;
}
