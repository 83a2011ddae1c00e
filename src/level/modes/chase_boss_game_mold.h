// Rules of the boss chase mode. The boss stands on a ball near the bottom. Removing a ball under or beside it costs it
// one hit point per round and makes it jump upwards; after some rounds without a hit it throws obstacles.
#pragma once
#include "board/game_base.h"
#include "board/roles.h"

class ChaseBossGameMold : public GameBase, public HasBoss {
public:
    static constexpr int RoundsToSkill = 3;  // without a hit
    static constexpr int GuideCell = 717;    // where the tutorial wants the boss

    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<ChaseBossGameMold>(*this); }
    void InitBallsDic() override;
    int GetCurProgress() const override { return _maxProgress - _curHp; }
    bool CheckIsWin() const override { return _curHp < 1; }
    void RoundEndAction() override;
    bool IsBossHarmBall(int index) const override;
    void SmallRoundBallDrop(const Show& show) override;
    bool IsFlying() const override { return _isJumping && _curHp > 0; }
    void FlyEndAction() override;  // the boss lands

    // What the boss does at the end of this round
    enum class Act { Stays, Appears, Tosses, Flees };
    Act RoundAct() const { return _act; }
    bool IsBossHurt();  // in this round, so far

    int BossPos() const { return _bossPos; }  // its cell, or -1
    int GetCurBossHp() const { return _curHp; }
    int SkillCD() const { return _skillCd; }                                  // rounds without a hit
    const OrderedMap<int, int>& ReplaceList() const { return _replaceList; }  // thrown this round: config id by cell

private:
    // Records the balls whose removal hurts the boss; `fill` first fills the empty cells around it.
    void AddNeighborBall(bool fill);
    // Whether the ball on which the boss has landed is gone. It then has a new cell or is beaten.
    bool IsChgBossJumpEndPos();
    static int StandingCell(int index);
    void CalculateBossPos();
    void ChangeBossPos();
    void SetBossPos(int index);
    int GetBossPosRandList(int oldRow, std::vector<int>& cells) const;
    void AddPosRandList(int row, std::vector<int>& cells) const;
    void UseBossSkill();
    std::vector<int> GetReplaceList() const;
    void SetBossSkill(int id, int index);

    std::vector<int> _harmBall, _harmBallId;
    int _curHp = 0, _bossPos = -1, _skillCd = 0;
    Act _act = Act::Stays;
    bool _hurt = false;  // in this round
    bool _isJumping = false;
    bool _isChgPos = true;  // it may still change its cell
    OrderedMap<int, int> _replaceList;
};
