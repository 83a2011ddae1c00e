// Plays a level without a window: calls the steps of a round (game_base.h) one after the other without waiting.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "board/game_base.h"
#include "board/game_type.h"
#include "engine/base/random.h"
#include "shooting/born_box_mgr.h"

// One step of a flower's turn. Balls are wiped at the walls while the round goes on, so the moment matters.
struct FlowerTurn {
    int roundStep;  // GameBase::RoundStep() at that time
    float degrees;
};

struct HeadlessShot {
    int target = -1;                // -1: it falls out
    std::vector<int> crossed = {};  // balloons on its way, or the laser's cells
    bool isCut = false;  // the aim line ends at a balloon, so the balls around the target don't see it coming
    std::vector<FlowerTurn> turns = {};
};

class HeadlessGame : public Object {
public:
    explicit HeadlessGame(const LevelConf& level);  // the board stands and the first ball may be shot
    ~HeadlessGame();

    // Shoots the launcher's first ball. False when it can't lie there or the level is over.
    bool Shoot(const HeadlessShot& shot);
    bool IsOver() const { return GameTypeMgr::Instance().GameState() != GameState::Playing; }
    bool IsWon() const { return GameTypeMgr::Instance().GameState() == GameState::GameVictory; }
    GameBase& Board() { return GameTypeMgr::Instance().GameModel(); }
    static std::string Text();  // the board, the launcher, the progress; also of a level that is played in the window

    // A moment between two shots, to come back to after trying something out.
    struct Moment {
        std::shared_ptr<const GameBase> board;
        BornBoxMgr launcher;
        GameState state;
        Random random;
    };
    Moment Save();
    void Load(const Moment& moment);

private:
    void OpenHelmets(const HeadlessShot& shot);
    void CloseHelmets();
    void LandShot(int target);
    void PlaySmallRounds();
    void PlayInitiative();
    void TurnFlower();
    void OnModeRoundEnd(GameBase::Continuation goOn);
    void OnRoundEnd();
    void OnInitiative() { _acting = true; }

    bool _acting = false;                // the board waits for the balls that act by themselves
    std::vector<int> _openHelmets;       // their balls
    std::span<const FlowerTurn> _turns;  // still to come in this shot
};
