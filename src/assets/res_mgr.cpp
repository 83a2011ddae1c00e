/*
 * Holds resources shared across scenes: asset groups, the background picture, the tutorial overlay
 * and a queue of room pieces to preload. A background change is pushed to the sprites registered
 * through ShowBgSprite. Queued piece names are worked off by one routine that spreads the pictures
 * over frames and then applies the room atlas.
 */
#include "assets/res_mgr.h"

#include "assets/aab_util.h"
#include "assets/dynamic_image.h"
#include "assets/main_object_loader.h"
#include "assets/neighbours.h"
#include "assets/sprite_atlas_mgr.h"
#include "core/device.h"
#include "engine/base/log.h"

void ResMgr::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    if (Device::ISLow()) Pictures::SetDetail(2.f / 3);
}

void ResMgr::OnDestroy() {
    PrefabGroup.ReleaseAll();
    InstantiateGroup.ReleaseAll();
    TextAssetGroup.ReleaseAll();
}

void ResMgr::CreateBgSprte(const Picture& picture) {
    _bgSprite.Unload();
    _bgSprite = picture;
    _bgSprite.Prepare();
    // Sprites destroyed since the last change have become null Refs and must go before the loop
    // below calls them.
    std::erase_if(_bgShown, [](const Ref<PictureComponent>& sprite) { return !sprite; });
    for (const Ref<PictureComponent>& sprite : _bgShown) sprite->SetPicture(picture);
}

void ResMgr::LoadBgTextureSyn(const std::string& key) {
    if (!Picture::Exists(key)) return LogError("LoadBgTextureSyn fail {}", key);
    CreateBgSprte(key);
}

void ResMgr::ShowBgSprite(Ref<PictureComponent> sprite) {
    sprite->SetPicture(_bgSprite);
    // Listed once however often it is shown, so a change reaches each sprite a single time.
    if (std::ranges::find(_bgShown, sprite) == _bgShown.end()) _bgShown.push_back(sprite);
}

void ResMgr::EnqueueNode(std::string nodeName) {
    _roomPrepareNodes.push_back(std::move(nodeName));
    // A routine already running picks up the new name itself, since it loops until the queue is
    // empty.
    if (!_roomTextures) _roomTextures = Run(RunRoomTexture());
}

Routine ResMgr::RunRoomTexture() {
    // The name is removed only after its piece is done, and also when the piece is skipped by
    // continue, so a missing piece cannot block the queue.
    for (; !_roomPrepareNodes.empty(); _roomPrepareNodes.pop_front()) {
        const Ref<Node> piece = Neighbours::roomNode(_roomPrepareNodes.front());
        if (!piece) continue;
        const auto renderers = piece->GetAllBelow<DynamicRoomRenderer>();
        for (const Ref<DynamicRoomRenderer>& renderer : renderers) {
            // The wait below lets other code run between pictures, so a renderer collected earlier
            // may be gone by its turn.
            if (renderer) renderer->CreateTexture();
            co_await NextFrame();
        }
        // Applied once per piece, after its last picture, rather than after each one.
        DynamicAtlasMgr::Instance().ApplyRoomAtlas();
    }
}

Ref<Node> ResMgr::GetTreasureRoom() {
    return MainObjectLoader::Instance().GetOrWaitObject(MainObjectLoader::Garden);
}

Picture ResMgr::GetAreaTaskIcon(const std::string& areaName, std::string_view iconName) {
    return SpriteAtlasMgr::GetSprite(areaName + "AtlasIcon", iconName);
}

Picture ResMgr::GetMagicHatIcon(std::string_view spriteName) {
    return SpriteAtlasMgr::GetSprite("MagicHatAtlas", spriteName);
}

Picture ResMgr::GetAttireIcon(std::string_view spriteName) {
    return SpriteAtlasMgr::GetSprite("AttireAtlas", spriteName);
}

void ResMgr::InitGuidView() {
    // An existing overlay is kept, so repeated calls create no second one.
    if (_gameGuideObj) return;
    _gameGuideObj = AABUtil::InstantiateSyn("GuideMarsk", node);
    if (_gameGuideObj) _gameGuideObj->SetOn(false);
}

Ref<Node> ResMgr::GameGuideObj() {
    InitGuidView();
    return _gameGuideObj;
}

void ResMgr::RemoveGuidView() {
    if (_gameGuideObj) _gameGuideObj->Destroy();
}

Picture ResMgr::GetLineMaterial(int style) {
    // Styles 0 to 5 have a picture: 3 gives "board/aim-dot-3", while -1 and 6 give a null picture.
    return style < 0 || style > 5 ? Picture() : Picture("board/aim-dot-" + std::to_string(style));
}
