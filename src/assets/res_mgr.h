// Resource manager for what survives scene changes: shared templates and instances, the popup stack and the background
// picture.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "assets/instantiate_group.h"
#include "engine/graphics/image.h"

class BaseView;

struct ViewInfo {  // an open popup
    Ref<BaseView> View;
    std::string ViewName;
    explicit operator bool() const { return !ViewName.empty(); }
};

class ResMgr : public Component {
public:
    static inline Ref<ResMgr> Instance;  // survives scenes; a second instance destroys itself

    AssetsGroup<Template> PrefabGroup;
    ::InstantiateGroup InstantiateGroup{"CommonInstantiate"};  // popups, open or cached
    AssetsGroup<TextAsset> TextAssetGroup;                     // text and binary files; pictures load their own files

    // Open popups, newest last. Drops entries whose popup was destroyed.
    const std::vector<ViewInfo>& ViewStack();
    void PushViewStack(ViewInfo info) { _viewStack.push_back(std::move(info)); }
    ViewInfo PopViewStack();  // Pop and Peek return an empty ViewInfo if the stack is empty
    ViewInfo PeekViewStack();
    ViewInfo RemoveFromViewStack(const BaseView* view);  // at any depth
    int ReturnViewCount() { return int(ViewStack().size()); }
    void EnsureStackIsNull() { _viewStack.clear(); }
    // Idle black masks.
    void PushMaskStack(Ref<Node> mask) { _maskStack.push_back(mask); }
    Ref<Node> PopMaskStack();  // null when there is none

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
    std::vector<ViewInfo> _viewStack;
    std::vector<Ref<Node>> _maskStack;
    Picture _bgSprite;
    std::vector<Ref<PictureComponent>> _bgShown;
    Ref<Node> _gameGuideObj;
};
