#include "home/new_outfit.h"

#include "assets/aab_define.h"
#include "engine/graphics/image.h"
#include "engine/text/text.h"
#include "foundation/config_mgr.h"
#include "home/role_clothes_conf.h"

void DrawOutfit(Ref<Node> card, int outfit) {
    const RoleClothesConfBase& conf = ConfigMgr::Get<RoleClothesConf>().Get(outfit);
    card->Find("ItemBg")->Get<Image>()->SetPicture(AABDefine::RoleClothesAtlasBg + std::to_string(conf.Quality));
    card->Find("ItemIcon")->Get<Image>()->SetPicture("Attire/" + conf.AtlasIcon);
}

Ref<RewardsAllShowView> ShowNewOutfit(int outfit, PopType type, const std::vector<int>& rewards) {
    const Ref<Node> popup = UIMgr::Instance->PopView("RewardsAndClothes", type, PopupStyle::Bounce);
    if (!popup) return {};
    const Ref<RewardsAllShowView> view = popup->Get<RewardsAllShowView>();
    DrawOutfit(view->ShowTopReward(PropID::RoleClothes), outfit);
    if (rewards.empty()) popup->Find("Title/Text")->Get<Text>()->SetKey("^attire_unlock");
    view->ShowRewards(rewards);
    return view;
}
