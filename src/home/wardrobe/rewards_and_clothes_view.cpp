#include "home/wardrobe/rewards_and_clothes_view.h"

#include "assets/aab_define.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "rewards/effect_mgr.h"
#include "rewards/rewards_all_show_view.h"
#include "ui/popups/ui_mgr.h"

void DrawOutfit(Ref<Node> card, int outfit) {
    const RoleClothesConfBase& conf = OutfitConf(outfit);
    card->Find("ItemBg")->Get<Image>()->SetPicture(AABDefine::RoleClothesAtlasBg + std::to_string(conf.Quality));
    card->Find("ItemIcon")->Get<Image>()->SetPicture("Attire/" + conf.AtlasIcon);
}

namespace {

class RewardsAndClothesView final : public RewardsAllShowView {
public:
    void SetTime(double scaleTime, double flyTime) {  // of the outfit's fly animation
        _scaleTime = scaleTime;
        _flyTime = flyTime;
    }

    void ShowRewards(RewardList rewards, Action landed, bool autoGet) {
        _isAutoGet = autoGet;
        _hasOutfit = !rewards.empty() && rewards.back().id == PropID::RoleClothes;
        if (_hasOutfit) {
            DrawOutfit(_outfit, rewards.back().count);
            rewards.pop_back();
            ShowTop(_card);
            fields.itemsWait = rewards.empty() ? 1 : 0.7;
            if (rewards.empty()) {
                _card->SetY(0);
                _title->SetKey("^attire_unlock");
            }
        }
        RewardsAllShowView::ShowRewards(rewards, {}, std::move(landed));
    }

private:
    void OnItemsShown() override {
        if (_isAutoGet) Wait(this, 3).Then(this, [this] { OnCloseClicked(); });
    }

    Tween GetRewards() override {
        const Tween all = RewardsAllShowView::GetRewards();
        if (!_hasOutfit) return all;
        SettleTop(_card);
        const Tween outfit = EffectMgr::Instance->ClothesFlyTo(_card, _scaleTime, _flyTime);
        return all.Insert(0, EffectMgr::BlockDuring(Input::Touches, outfit));
    }

    Part<Node> _card{this, "AtlasItemroot"}, _outfit{this, "AtlasItemroot/AtlasItem"};
    Part<Text> _title{this, "Title/Text"};
    double _scaleTime = 0.5, _flyTime = 0.6;
    bool _hasOutfit = false, _isAutoGet = false;
};
const Registered<RewardsAndClothesView> RewardsAndClothesViewClass("RewardsAndClothesView");

}  // namespace

Ref<Node> ShowRewardsAndClothes(RewardList rewards, PopType type, Action landed) {
    const auto view = UIMgr::Instance->Open<RewardsAndClothesView>("RewardsAndClothes", type, PopupStyle::None);
    if (!view) return nullptr;
    view->SetTime(0.8, 1);
    view->ShowRewards(std::move(rewards), std::move(landed), false);
    return view->node;
}

void ShowBoughtOutfit(int outfit, Action landed) {
    const auto view = UIMgr::Instance->Open<RewardsAndClothesView>("RewardsAndClothes");
    if (view) view->ShowRewards({{PropID::RoleClothes, outfit}}, std::move(landed), true);
}
