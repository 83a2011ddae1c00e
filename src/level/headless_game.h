// Plays a level without a scene, for tests and bots: calls the steps of a round (game_base.h) without waiting.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "board/game_base.h"
#include "board/game_type.h"
#include "engine/base/random.h"
#include "shooting/born_box_mgr.h"

// One step of a flower's rotation. Its timing matters, since balls are wiped at the walls while the round goes on.
struct FlowerTurn {
    int roundStep;  // GameBase::RoundStep() at that time
    float degrees;
};

struct HeadlessShot {
    int target = -1;                      // -1: it leaves the board
    std::vector<int> crossed = {};        // balloons in its path, or the laser's cells
    bool isCut = false;                   // the aim line ends at a balloon, so the balls around the target don't react
    EColorType wiped = EColorType::None;  // by the rainbow ball; None: the colour with the most balls on screen
    std::vector<FlowerTurn> turns = {};
};

class HeadlessGame : public Object {
public:
    explicit HeadlessGame(const LevelConf& level);  // builds the board, ready for the first shot
    ~HeadlessGame();

    // Shoots the launcher's first ball and plays the whole round. False if it can't land there or the level is over.
    bool Shoot(const HeadlessShot& shot);
    bool IsOver() const { return GameTypeMgr::Instance().GameState() != GameState::Playing; }
    bool IsWon() const { return GameTypeMgr::Instance().GameState() == GameState::GameVictory; }
    GameBase& Board() { return GameTypeMgr::Instance().GameModel(); }
    static std::string Text();  // dump of board, launcher and progress; also works for a level in a scene

    // Snapshot between two shots, to restore after trying out a shot.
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
    void LandShot(const HeadlessShot& shot);
    void PlaySmallRounds();
    void PlayInitiative();
    void TurnFlower();
    void OnModeRoundEnd(GameBase::Continuation goOn);
    void OnRoundEnd();
    void OnInitiative() { _acting = true; }

    bool _acting = false;                // the initiative phase has begun
    std::vector<int> _openHelmets;       // ball ids
    std::span<const FlowerTurn> _turns;  // still to come in this shot
};
