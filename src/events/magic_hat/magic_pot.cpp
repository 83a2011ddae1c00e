#include "events/magic_hat/magic_pot.h"

#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "foundation/data_manager.h"
#include "rewards/prop_view.h"

namespace {

const Registered<MagicPot> MagicPotClass("MagicPot");

constexpr float TileScale = 0.9f, TileWidth = 120;

const OrderedMap<PropID, int>& Won() {
    return DataManager::Get<MagicHatRewardsModule>().RewardDic;
}

Ref<Node> MakeTile(Node* pot, PropID id) {
    const Ref<Node> tile = Assets::Make("Other/MagicImageProp", pot);
    tile->SetName(std::to_string(int(id)));
    tile->SetScale(TileScale);
    ShowMagicProp(tile, id, *Won().Find(id));
    tile->Get<Clips>()->Play("Ani_MagicImageProp_Idle");
    return tile;
}

}  // namespace

void ShowMagicProp(Ref<Node> slot, PropID id, int num) {
    PropView::Show(slot, id, num);
    if (id != PropID::Gold) return;
    slot->Find("Icon")->Get<PictureComponent>()->SetPicture(PropView::SmallPicture(PropID::HandfulGold));
}

void MagicPot::ShowAll() {
    for (const Ref<Node>& tile : node->Children()) tile->Destroy();
    for (const auto& [id, num] : Won()) MakeTile(node, id);
}

Point MagicPot::ReturnPosInList(PropID id) const {
    if (const Ref<Node> tile = node->Find(std::to_string(int(id)))) return tile->WorldPosition();
    if (node->ChildCount() == 0) return node->WorldPosition();
    return node->Child(node->ChildCount() - 1)->WorldPosition() + Point{TileWidth / 100, 0};
}

void MagicPot::Add(PropID id) {
    if (const Ref<Node> tile = node->Find(std::to_string(int(id)))) {
        ShowMagicProp(tile, id, *Won().Find(id));
        const Ref<Clips> clips = tile->Get<Clips>();
        clips->Play("Ani_MagicImageProp_Shake");
        Wait(tile, 0.6).Then([clips] { clips->Play("Ani_MagicImageProp_Idle"); });
        return;
    }
    MakeTile(node, id);
    if (node->ChildCount() == 1) return;
    for (const Ref<Node>& tile : node->Children()) {  // they stand in the middle again; first as they stood before
        tile->SetAt({TileWidth / 2, 0});
        MoveAt(tile, {0, 0}, 0.5).Delay(0.5);
    }
}
