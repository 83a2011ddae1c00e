// Resource manager for what survives scene changes: shared templates and instances, and the background picture.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "assets/instantiate_group.h"
#include "engine/graphics/image.h"

class ResMgr : public Component {
public:
    static inline Ref<ResMgr> Instance;  // survives scenes; a second instance destroys itself

    AssetsGroup<Template> PrefabGroup;
    ::InstantiateGroup InstantiateGroup{"CommonInstantiate"};  // popups, open or cached
    AssetsGroup<TextAsset> TextAssetGroup;                     // text and binary files; pictures load their own files

    // The background of the room or the level. Sprites that show it change with it.
    void CreateBgSprte(const Picture& picture);
    void LoadBgTextureSyn(const std::string& key);
    void ShowBgSprite(Ref<PictureComponent> sprite);
    const Picture& BgSprite() const { return _bgSprite; }

    // Preloads the pictures of a room piece that may be built soon into the room atlas, one per frame.
    void EnqueueNode(std::string nodeName);

    static Ref<Node> GetTreasureRoom();
    static Picture GetAreaTaskIcon(const std::string& areaName, std::string_view iconName);
    static Picture GetMagicHatIcon(std::string_view spriteName);

    void InitGuidView();
    Ref<Node> GameGuideObj();  // the tutorial's dimming overlay; created inactive
    void RemoveGuidView();

    // The dots of the aim line: red, green, orange, blue, any, blocked. Null for other styles.
    static Picture GetLineMaterial(int style);

    void OnCreate() override;
    void OnDestroy() override;

    // Not called by the game
    static Picture GetAttireIcon(std::string_view spriteName);

private:
    Routine RunRoomTexture();

    std::deque<std::string> _roomPrepareNodes;
    RoutineHandle _roomTextures;
    Picture _bgSprite;
    std::vector<Ref<PictureComponent>> _bgShown;
    Ref<Node> _gameGuideObj;
};
