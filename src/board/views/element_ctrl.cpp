#include "board/views/element_ctrl.h"

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/model.h"
#include "board/views/ball_ctrl.h"
#include "board/views/game_res_mgr.h"
#include "board/views/view_kinds.h"

void ElementCtrl::SetElemInfo(ElementBase& element, BallCtrl& ball) {
    _element = &element;
    _ballCtrl = &ball;
    _elemSprite = node->Get<Sprite>();
    SetElemSprite();
    Init();
}

void ElementCtrl::SetElemSprite() {
    const BallConfig& config = _element->ElemConfig();
    if (config.Prefab().ends_with(".prefab")) {
        if (_elemSprite) _elemSprite->SetEnabled(false);
        _elemPrefab = AABUtil::InstantiateGamePrefab(config.Prefab(), node);
        if (_elemPrefab) _elemPrefab->SetName(AABUtil::LoadGamePrefab(config.Prefab())->Root().Name());
    } else if (_elemSprite) {  // for a rotated lock or chain, Prefab() names a sprite
        _elemSprite->SetPicture(SpriteAtlasMgr::GetGameSprite(config.Prefab().empty() ? config.Sp() : config.Prefab()));
    }
}

int ElementCtrl::EleOnEliminate() {
    LogGame("EleOnEliminate: {}", _element->ElemId());
    return _element->WipeFlag() && _element->IsEliminate() != Eliminated ? _element->ElemId() : Eliminated;
}

bool ElementCtrl::RemoveIfWiped() {
    if (!_element->WipeFlag()) return false;
    _ballCtrl->RemoveElemDic(_element->ElemId());
    return true;
}

void ElementCtrl::PlayRemoval() const {
    const BubbleType kind = _element->GetElementType();
    SoundBase::Play(ViewKinds::OfElement(kind).sound);
    LogGame("GetBubbleHideEffect: {}", NameOf(kind));
    GameResMgr::PlayEffectAt(*_ballCtrl->node, GameResMgr::GetBubbleHideEffect(kind, EColorType::None));
}

void ElementCtrl::RemoveElementCtrl() {
    PlayRemoval();
    node->Destroy();
}
