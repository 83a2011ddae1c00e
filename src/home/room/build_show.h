// Sequences the home's building animations: a new piece, a finished room, a newly unlocked room. The back key and
// paging are off while a piece is built or a room is celebrated.
#pragma once
#include "engine/scene/part.h"

class BaseView;

class BuildShow final : public Component {
public:
    static inline Ref<BuildShow> Instance;

    static constexpr char StartSparks[] = "FX_UI_Sparks_Start";

    static void LoadAreaComplete();  // preloads the gift and celebration popups
    static std::string TitleKey();   // asset key of the celebration's localised title
    // Opens the gift for a finished room; the celebration and the room's replay follow. `reportsAttireCoins` also sends
    // the analytics event for attire coins, which only the build screen does.
    void OpenGift(bool reportsAttireCoins);
    // The same from the popup of the tasks, which gives way to the gift after `delay` seconds.
    static Routine FollowWithGift(Ref<BaseView> tasks, double delay, bool reportsAttireCoins);
    void OnPlayAreaComplete();
    void OnPlayAreaCompleteFinish();
    void OnReplayBuild();   // the replay alone
    void PlayStartBuild();  // the sparks over a new room

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    void OnAreaTaskFinish();
    Routine ShowStartSparks();
    void ShowContinue();
    Routine WaitForContinue();
    void OnContinue();
    void CheckTasksView();

    Part<Node> _continue{this, "Continue"};
};
