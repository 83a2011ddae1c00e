// What the home shows when something was achieved: a piece being built, a finished room, a new one. Meanwhile the back
// key and paging are off.
#pragma once
#include "engine/scene/part.h"

class BuildShow final : public Component {
public:
    static inline Ref<BuildShow> Instance;  // of the home

    static constexpr char StartSparks[] = "FX_UI_Sparks_Start";

    static void LoadAreaComplete();  // prepares the gift and the celebration
    static std::string TitleKey();   // of the celebration, in the player's language
    // The gift of a finished room; the celebration and the room's replay follow. Only the build screen reports the
    // attire coins in it.
    void OpenGift(bool reportsAttireCoins);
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
