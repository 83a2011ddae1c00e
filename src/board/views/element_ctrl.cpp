#include "board/views/element_ctrl.h"

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/views/ball_ctrl.h"
#include "board/views/game_res_mgr.h"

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

int ElementCtrl::EleOnEliminate() {
    return _element->WipeFlag() ? std::max(_element->IsEliminate(), Eliminated) : Eliminated;
}

void ElementCtrl::RemoveElementCtrl() {
    SoundBase::Play(DestorySound());
    GameResMgr::PlayEffectAt(*node, GameResMgr::GetBubbleHideEffect(_element->GetElementType(), EColorType::None));
    node->Destroy();
}
