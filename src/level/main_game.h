// The controller of the level's scene: sets it up, and leads from the first view of the board to the first shot. What
// follows a shot stands in round_stage.h.
#pragma once
#include <string>
#include <vector>

#include "engine/base/geometry.h"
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
    Ref<Node> GamePanel() const { return _gamePanel; }       // goal, boosters, pause
    Ref<Node> GetFlyTargetTf() const { return _flyTarget; }  // on the goal's picture once play has begun
    static float GameBottomHeight();                         // of the bar with the boosters, by the screen's length

    // Where rewards fly to. The two bars are shown only while something flies to them.
    Ref<Node> GetPropFlyTF(PropID item) const;  // a booster's button; the pause button for any other item
    Ref<Node> GetPasueTF() const;
    Ref<Node> GoldBarGo() const;  // the icon of the gold bar
    Ref<Node> EnergyTF() const;   // the icon of the lives bar
    void SetGoldBarActive(bool active) { GoldBarGo()->Parent()->SetOn(active); }
    void SetEnergyBarActive(bool active) { EnergyTF()->Parent()->SetOn(active); }

    // The start, step by step: each calls the next
    void ShowGameAimView() override;
    void GameStartViewClose();  // the goal was seen: the launcher comes
    void GameStart() override;
    void StartGame();
    void PlayOn(int balls, Action resumed = {});  // after a defeat: so many more fly into the launcher
    static void ResumeWith(int balls);            // the end of that

    int AddSkillAT(SkillType skill) override;
    int UsedSkillNum() const override;
    void DelayedItemSkillEffect() override;
    void CleanBallSkill();  // an armed booster was cancelled: its titles go
    void SetLucencyUpwards(int cell) override;
    void RotateMap() override;
    void StopRotateMap() override;

    // What the panel over the board shows
    int ShownProgress() const;         // towards the goal; pets and flowers count when they reach its picture
    bool IsFullProgress() const;       // nothing that counts is on its way any more
    void FlyItemAddGoalView();         // a pet or a flower has reached it
    Listeners<> OnGoalItem;            // the same, for the goal's counter
    void HideTap();                    // the words that come with OnMaySkip
    Listeners<> OnVictory, OnMaySkip;  // the level is won; a touch now ends its celebration

    void OnCreate() override;
    void OnStart() override;

private:
    void HideCounters();
    Ref<Node> TakeObject(const std::string& name, Ref<Node> parent);
    void SetFuzzyBg();
    void ResetBoxPosition();
    void MoveBackground(float cameraHeight);
    Routine IntervalRun();
    void OnGameFail() { Run(ShowBuyMoves()); }
    Routine ShowBuyMoves();

    Ref<Node> _bottomGame, _gamePanel, _flyTarget, _shieldTf;
    int _goalItems = 0;  // that have reached the goal's picture
};
