// A boss stands on a ball near the bottom. Losing a ball beneath or beside it costs it a hit point a round and makes it
// jump upwards; when it is left alone for too long, it throws things.
#pragma once
#include "board/game_base.h"
#include "board/roles.h"

class ChaseBossGameMold : public GameBase, public HasBoss {
public:
    static constexpr int RoundsToSkill = 3;  // without a hit

    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<ChaseBossGameMold>(*this); }
    void InitBallsDic() override;
    int GetCurProgress() const override { return _maxProgress - _curHp; }
    bool CheckIsWin() const override { return _curHp < 1; }
    void RoundEndAction() override;
    bool IsBossHarmBall(int index) const override;
    void SmallRoundBallDrop(const Show& show) override;
    void SettleRound() override;

    // What the boss does at the end of this round
    enum class Act { Stays, Appears, Tosses, Flees };
    Act RoundAct() const { return _act; }
    bool IsBossHurt();  // in this round, so far

    int BossPos() const { return _bossPos; }  // its cell, -1 when there is none
    int GetCurBossHp() const { return _curHp; }
    int SkillCD() const { return _skillCd; }                                  // rounds without a hit
    const OrderedMap<int, int>& ReplaceList() const { return _replaceList; }  // what it threw this round: cells and ids
    // Notes the balls whose loss hurts it; `fill` puts new ones into its empty neighbour cells.
    void AddNeighborBall(bool fill);
    // It has landed after a jump. True: it stays, and the empty cells around it are filled. False: the ball there has
    // gone meanwhile, and it has another cell now or is beaten.
    bool BossLands();

private:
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
    bool _hurt = false;     // in this round
    bool _isChgPos = true;  // it may still change its cell
    OrderedMap<int, int> _replaceList;
};
