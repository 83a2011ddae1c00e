// Controller of the level scene: builds it and runs the start sequence up to the first shot. The animation of a shot's
// results is in round_stage.h.
#pragma once
#include <string>

#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "level/round/round_stage.h"

enum class PropID;

class MainGame : public RoundStage {
public:
    struct Fields {
        Ref<Node> GameRoot, DropBallTf, SkillEffectTf, TopBorder;
    } fields;
    static inline Ref<MainGame> Instance;

    Ref<Node> DropBallTf() const override { return fields.DropBallTf; }
    Ref<Node> SkillEffectTf() const override { return fields.SkillEffectTf; }
    Ref<Node> BottomGameTf() const { return _bottomGame; }   // the launcher on its table
    Ref<Node> GamePanel() const { return _gamePanel; }       // the HUD: goal, boosters, pause
    Ref<Node> GetFlyTargetTf() const { return _flyTarget; }  // on the goal icon once play has begun
    static float GameBottomHeight();                         // height of the booster bar; depends on the aspect ratio

    // Targets of reward fly animations. The two bars are visible only during such an animation.
    Ref<Node> GetPropFlyTF(PropID item) const;  // a booster's button; the pause button for any other item
    Ref<Node> GetPasueTF() const;
    Ref<Node> GoldBarGo() const;  // the icon of the gold bar
    Ref<Node> EnergyTF() const;   // the icon of the lives bar
    void SetGoldBarActive(bool active) { GoldBarGo()->Parent()->SetOn(active); }
    void SetEnergyBarActive(bool active) { EnergyTF()->Parent()->SetOn(active); }

    // The start sequence, in order
    void ShowGameAimView() override;
    void GameStartViewClose();  // the goal popup has closed: the launcher slides in
    void GameStart() override;
    void StartGame();
    void PlayOn(int balls, Action resumed = {});  // after a defeat: flies extra balls in, then resumes
    static void ResumeWith(int balls);            // PlayOn's last step, without the animation

    int AddSkillAT(SkillType skill) override;
    int UsedSkillNum() const override;
    void DelayedItemSkillEffect() override;
    void CleanBallSkill();  // removes the titles of a cancelled item skill
    void SetLucencyUpwards(int cell) override;
    void RotateMap() override;
    void StopRotateMap() override;

    // HUD
    int ShownProgress() const;         // pets and flowers count once they reach the goal icon
    bool IsFullProgress() const;       // the displayed progress has caught up with the model
    void FlyItemAddGoalView();         // a pet or flower has reached the goal icon
    Listeners<> OnGoalItem;            // fired by FlyItemAddGoalView
    void HideTap();                    // hides the skip hint shown on OnMaySkip
    Listeners<> OnVictory, OnMaySkip;  // the level is won; the victory animation can now be skipped

    void OnCreate() override;
    void OnStart() override;

private:
    void HideCounters();
    Ref<Node> TakeObject(const std::string& name, Ref<Node> parent);
    void InitBorder();
    void InitShield();
    void InitBottomGameObj();
    void InitGameScene();
    void NewGamePlayObject();
    void InitGameUI();
    void SetFuzzyBg();
    void ResetBoxPosition();
    void MoveBackground(float cameraHeight);
    void FadeBottomBar(float cameraHeight);
    Routine IntervalRun();
    void OnGameFail() { Run(ShowBuyMoves()); }
    Routine ShowBuyMoves();

    Part<Sprite> _bgMiddle{this, "GameBg"}, _bgLeft{this, "Left"}, _bgRight{this, "Right"};
    Part<Node> _flyTarget{this, "FlyTarget"};
    Ref<Node> _bottomGame, _gamePanel, _shieldTf;
    int _goalItems = 0;  // pets or flowers that have reached the goal icon
};
