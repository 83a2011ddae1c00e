// What outlasts the scenes: templates and instances that several of them use, and the picture behind everything.
#pragma once
#include <string>
#include <vector>

#include "assets/instantiate_group.h"
#include "engine/graphics/image.h"

class ResMgr : public Component {
public:
    static inline Ref<ResMgr> Instance;  // resident; a second one destroys itself

    AssetsGroup<Template> PrefabGroup;
    ::InstantiateGroup InstantiateGroup{"CommonInstantiate"};  // popups

    // The background of the room or the level. Sprites that show it change with it.
    void CreateBgSprte(const Picture& picture);
    void ShowBgSprite(Ref<PictureComponent> sprite);
    const Picture& BgSprite() const { return _bgSprite; }

    Ref<Node> GameGuideObj();  // the darkness around what the tutorial shows; inactive until somebody takes it
    void RemoveGuidView();

    // The dots of the aim line: red, green, orange, blue, any, blocked. None for other styles.
    static Picture GetLineMaterial(int style);

    void OnCreate() override;
    void OnDestroy() override;

private:
    Picture _bgSprite;
    std::vector<Ref<PictureComponent>> _bgShown;
    Ref<Node> _gameGuideObj;
};
