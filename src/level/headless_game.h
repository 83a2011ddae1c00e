// Plays a level without a window: does at once what its views do one after the other, through the same operations.
#pragma once
#include <string>
#include <vector>

#include "board/game_base.h"
#include "board/game_type.h"
#include "engine/base/random.h"
#include "shooting/born_box_mgr.h"

class HeadlessGame : public Object {
public:
    explicit HeadlessGame(const LevelConf& level);  // the board stands and the first ball may be shot
    ~HeadlessGame();

    // Shoots the launcher's first ball into a cell; -1: it falls out. `crossed`: cells that it flies through. False
    // when it can't lie there or the level is over.
    bool Shoot(int target, const std::vector<int>& crossed = {});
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
    void LandShot(int target);
    void PlaySmallRounds();
    void PlayInitiative();
    void PlayStandby();
    void OnModeRoundEnd(GameBase::Continuation goOn);
    void OnRoundEnd();
    void OnInitiative() { _acting = true; }

    bool _acting = false;  // the board waits for the balls that act by themselves
};
