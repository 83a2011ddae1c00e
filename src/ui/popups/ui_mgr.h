// The UI of a scene: its popups and, each in a class of its own, the home's pager, the replay of a room, the tutorial's
// overlays and the back key.
#pragma once
#include "ui/popups/back_key.h"
#include "ui/popups/guide_overlays.h"
#include "ui/popups/home_panels.h"
#include "ui/popups/popups.h"

class UIMgr final : public Popups {
public:
    struct Fields {
        bool isMainView = false;  // true in the home scene
    } fields;
    static inline Ref<UIMgr> Instance;

    void OnCreate() override { Instance = this; }
    void OnEnable() override { EscapeMgr::Instance().AddListener(&_backKey); }
    void OnStart() override;
    void OnDisable() override { EscapeMgr::Instance().RemoveListener(&_backKey); }

    bool IsStarting() const;  // at home: its tasks start at the end of the first frame, and expect no popup
    // `name` returns the popup that the back key opens when none is open, or "".
    void SetEscapeView(Delegate<std::string()> name) { _backKey.viewName = std::move(name); }

    // --- At home
    void SetTouchMoveEnable(bool enable) { _pager.SetTouchMoveEnable(enable); }  // swiping between pages
    void ShowReplay() { _replay.ShowReplay(node, _pager); }
    void CloseReplay() { _replay.CloseReplay(_pager); }

    // --- Tutorial overlays
    // Shows the level's overlay if a tutorial is due, else removes it.
    void IsShowGuideView() { _guides.IsShowGuideView(node); }
    // Creates the home's overlay; null in other scenes.
    Ref<Node> AddGuideView(Ref<Node> parent = {}) { return _guides.AddGuideView(parent ? parent : GetUICanvasRoot()); }

    // Not called by the game
    Ref<Node> GetReplayGo() { return _replay.GetReplayGo(node); }  // shown instead of the pager

private:
    Routine StartTasks();

    HomePager _pager;
    ReplayPanel _replay;
    GuideOverlays _guides;
    BackKey _backKey;
};
