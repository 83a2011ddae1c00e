#include "assets/res_mgr.h"

#include "assets/aab_util.h"
#include "core/device.h"

void ResMgr::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    if (Device::ISLow()) Pictures::SetDetail(2.f / 3);
}

void ResMgr::OnDestroy() {
    PrefabGroup.ReleaseAll();
    InstantiateGroup.ReleaseAll();
}

void ResMgr::CreateBgSprte(const Picture& picture) {
    _bgSprite = picture;
    std::erase_if(_bgShown, [](const Ref<PictureComponent>& sprite) { return !sprite; });
    for (const Ref<PictureComponent>& sprite : _bgShown) sprite->SetPicture(picture);
}

void ResMgr::ShowBgSprite(Ref<PictureComponent> sprite) {
    sprite->SetPicture(_bgSprite);
    if (std::ranges::find(_bgShown, sprite) == _bgShown.end()) _bgShown.push_back(sprite);
}

Ref<Node> ResMgr::GameGuideObj() {
    if (!_gameGuideObj) {
        _gameGuideObj = AABUtil::InstantiateSyn("GuideMarsk", node);
        if (_gameGuideObj) _gameGuideObj->SetOn(false);
    }
    return _gameGuideObj;
}

void ResMgr::RemoveGuidView() {
    if (_gameGuideObj) _gameGuideObj->Destroy();
}

Picture ResMgr::GetLineMaterial(int style) {
    return style < 0 || style > 5 ? Picture() : Picture("board/aim-dot-" + std::to_string(style));
}
