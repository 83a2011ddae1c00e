/*
 * Shows one kept guide on the level's canvas while the neighbours report a level guide and removes
 * it otherwise, and copies the home guide from its prefab, which happens only in the scene "Main".
 */
#include "ui/popups/guide_overlays.h"

#include "assets/res_mgr.h"
#include "engine/scene/world.h"
#include "ui/neighbours.h"

void GuideOverlays::IsShowGuideView(Ref<Node> canvas) {
    if (Neighbours::hasLevelGuide()) {
        if (!_guideGo) _guideGo = ResMgr::Instance->GameGuideObj();
        if (!_guideGo) return;
        // The kept guide may still hang under an earlier canvas.
        if (_guideGo->Parent() != canvas.Get()) _guideGo->SetParent(canvas, Keep::Local);
        _guideGo->SetOn(true);
    } else if (_guideGo) {
        ResMgr::Instance->RemoveGuidView();
    }
}

Ref<Node> GuideOverlays::AddGuideView(Ref<Node> parent) {
    if (World::SceneName() != "Main") return nullptr;
    const Ref<Template> guide = ResMgr::Instance->PrefabGroup.GetOrWait("View/GuideMainView.prefab");
    return guide ? guide->Copy(parent) : nullptr;
}
