#include "board/views/element_ctrl.h"

#include <unordered_map>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/views/ball_ctrl.h"
#include "board/views/game_res_mgr.h"

namespace {

const std::unordered_map<BubbleType, const char*> Sounds = {
    {BubbleType::IceShell, "game_ball_ice"},        {BubbleType::OneLock, "game_ball_unlock"},
    {BubbleType::LineLock, "game_ball_unlock"},     {BubbleType::Angle60Lock, "game_ball_unlock"},
    {BubbleType::Angle120Lock, "game_ball_unlock"}, {BubbleType::LineFetters, "game_ball_unlock"},
    {BubbleType::EndFetters, "game_ball_unlock"},   {BubbleType::GiftBall, "game_ball_giftboxopen"},
};

}  // namespace

void ElementCtrl::SetElemInfo(ElementBase& element, BallCtrl& ball) {
    _element = &element;
    _ballCtrl = &ball;
    _elemSprite = node->Get<Sprite>();
    const BallConfig& config = element.ElemConfig();
    if (config._prefab.ends_with(".prefab")) {
        if (_elemSprite) _elemSprite->SetEnabled(false);
        _elemPrefab = AABUtil::InstantiateGamePrefab(config._prefab, node);
    } else if (_elemSprite) {  // a turned lock or chain names its own picture
        _elemSprite->SetPicture(
            SpriteAtlasMgr::GetGameSprite(config._prefab.empty() ? config._sprite : config._prefab));
    }
    Init();
}

const char* ElementCtrl::DestorySound() const {
    const auto own = Sounds.find(_element->GetElementType());
    return own == Sounds.end() ? "" : own->second;
}

int ElementCtrl::EleOnEliminate() {
    return _element->WipeFlag() && _element->IsEliminate() != Eliminated ? _element->ElemId() : Eliminated;
}

bool ElementCtrl::EleOnWipeNeighbor() {
    if (!_element->WipeFlag()) return false;
    _ballCtrl->RemoveElemDic(_element->ElemId());
    return true;
}

void ElementCtrl::RemoveElementCtrl() {
    SoundBase::Play(DestorySound());
    GameResMgr::PlayEffectAt(*_ballCtrl->node,
                             GameResMgr::GetBubbleHideEffect(_element->GetElementType(), EColorType::None));
    node->Destroy();
}
