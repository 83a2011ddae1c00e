// The rules of a level. Each mode is a subclass (level/). They decide everything at once and never wait: whoever plays
// the level (its view, or headless_game.h) calls the next step when the last one has been shown.
// - A shot: AddBallDicByFlyBall places the ball and works out every wipe, BallFlyTouch announces them (202).
// - CalculateDropOutBall: what has lost its hold falls.
// - DelayWipeInfo, then FairyRoundBegin. True: fairies have set out, and their wipes and drops follow.
// - CheckEnterInitia: balls that act by themselves; announces 227.
// - EndStandby, GameRoundEnd: won, lost, or the next shot.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "board/board_state.h"
#include "board/fairy_skill.h"
#include "board/game_statistics.h"

class GameBase : public BoardState {
public:
    using BoardState::BoardState;
    virtual std::unique_ptr<GameBase> Copy() const = 0;  // between shots only
    void InitBallsDic() override;
    virtual void CleanData();

    // What a mode decides
    virtual int GetCurProgress() const { return 1; }
    virtual int GetMaxProgress() const { return _maxProgress; }
    virtual bool CheckIsWin() const { return false; }
    virtual bool CheckIsLose() const;  // the launcher is empty
    virtual void UpdateProgress();
    virtual void RoundEndAction();
    virtual int MaxIndex() const { return 9999; }  // no ball may fly to a cell beyond it
    // What its view does to the board before the next shot, at once and unseen. `land` lets those fly that an aircraft
    // has carried off.
    virtual void SettleRound(const std::function<void()>&) {}
    // What only one mode answers
    virtual bool IsBossHarmBall(int) const { return false; }
    virtual bool IsBossHurt() { return false; }                 // asked when a small round's drops begin
    virtual void AddOneSaveNum() {}                             // a pet is safe
    virtual int GetRandomPetId() const { return 0; }            // a ball for a pet, 0 without pets
    virtual float GetRotateMapAngle() const { return 0; }       // degrees, 0 to 360
    virtual int GetMinIndexInCurProgress() const { return 0; }  // the first cell of the flower in play

    // Skills armed for the next shot: colour skills add up, an item's skill stands alone
    SkillType BallSkill() const { return _ballSkill; }
    bool AddBallSkillState(SkillType skill);
    bool AddPropSkill(SkillType skill);
    bool RemovePropSkill();
    bool HasPropSkill() const;
    bool HasBallSkill(SkillType skill) const { return (int(_ballSkill) & int(skill)) == int(skill); }
    void ConsumeSkillItem();  // when the shot is released

    // A shot
    void BallStartFly() { _isInvalid = true; }
    bool IsRemoveEmptyBall(int index);               // takes away a balloon that the shot touches
    BallBase* FindBreakCrashBall(int target) const;  // the black hole that swallows a shot on its way there
    // `remove` is the colour chosen for the rainbow ball. False: the ball can't lie there.
    bool AddBallDicByFlyBall(int index, BallBase* ball, EColorType remove = EColorType::None);
    void BallFlyTouch();        // after the hit was shown: what it does to its neighbours
    void FlyBallTouchBottom();  // the shot fell out
    void AddWipeBallByRay(const std::vector<int>& cells);
    void StayOverToWipe();  // a black hole burst
    void InitRoundData();

    // Wipes, as balls and skills cause them
    void CalculateBallSkill(BallBase& ball, SkillType skill);
    WipeRecord NewWipeRecord(const BallBase& ball, SkillType skill) const;  // one that this ball sets off
    void AddWipeBallList(const WipeRecord& record, const std::vector<Hex>& cells);
    void AddWipeBall(BallBase& ball, SkillType skill);
    void AddTargetBall(int index);  // this cell's record will be announced
    void AddUnlockDic(int index, const std::vector<int>& directions);
    int AddFairyToList(std::shared_ptr<FairySkill> fairy, int round);  // answers its place
    FairySkill* GetFairyByIndex(int round, int place) const;
    EColorType AddDyeColorTarget(int index);
    void AddVariantTarget(int index) { _variantBallDic.insert(index); }
    const OrderedMap<int, EColorType>& DyeTargets() const { return _dyeColorDic; }
    const OrderedSet<int>& VariantTargets() const { return _variantBallDic; }
    void DicRemoveBall(int id);
    bool IsWapeBallByIndex(int index) const;  // an empty cell counts as wiped
    bool IsFairyTarget(int index) const;      // a fairy of the last fairy round is on its way there
    // Records of the current small round by the cell that set them off, -1 for the laser
    OrderedMap<int, WipeRecord> ElemInfoDic;
    ::MatchInfo& MatchInfo();                                         // of this round, made when somebody asks
    std::vector<std::vector<std::shared_ptr<FairySkill>>> FairyList;  // by fairy round
    int SkillRound() const { return _skillRound; }

    // After the wipes
    void CalculateDropOutBall();
    void DelayWipeInfo();
    bool FairyRoundBegin();
    void CheckEnterInitia();
    void GameRoundEndInitia();

    // Balls that an aircraft carries to another cell
    bool EndStandby();   // each gets its cell; false when there is none
    void LandStandby();  // they have arrived at their cells, or fall from there
    bool IsInStandby(int id) const { return _standbyBalls.contains(id); }
    const OrderedSet<int>& StandbyBalls() const { return _standbyBalls; }

    // The end of the round. A view that must show something first sets the event and calls the continuation later.
    void ResortScreenColor();
    void GameClockBallInitiative();  // the clocks count, then 228
    void GameRoundEnd();
    using Continuation = std::function<void()>;
    Delegate<void(Continuation)> EndRoundEvent;

    // The balls of a win streak, before the first shot
    std::vector<int> GetReplaceListRandom(int count) const;  // cells for them
    void WinStreakRandomReplaceOne(int index, int ballId);

    RoundStatistics Statistics;
    int CollectNum() const { return _collectNum; }
    int DropNum() const { return _dropNum; }
    int DropNumExButt() const { return _dropNumExButt; }
    int SkillWipeNum() const { return _skillWipeNum; }

protected:
    void PushOff(int row);  // everything from this row on falls off the board

    int _maxProgress = 0;

private:
    int ChangeStandbyToDrop();  // those that fall after all; answers how many
    void RemoveDropBallData();
    bool IsAddGhostCacheBall(int index, BallBase& ball);
    void CalculateDestroyBall(int index);
    void CalculateNormalWipe(BallBase& ball, SkillType skill);
    void CalculateColorSkill(BallBase& ball);
    EColorType RandomWipeScreenColor() const;
    void CrashRing();
    void WipeNeighbor();
    void TakeOffElements(const OrderedSet<int>& balls);  // those that were hit
    void FreedAllFetters();
    void TargetBallWipe();

    void DropBall(BallBase& ball, bool pushedOff);  // falls, or takes off
    void AddCollectDropBall(const BallBase& ball, bool pushedOff);
    void FreeStandbyCells();
    bool IsFreeForStandby(int index, const OrderedSet<int>& taken) const;
    bool FindSameColorSideSpace(BallBase& ball, OrderedSet<int>& taken);
    std::vector<int> RandomSideSpace(size_t count, OrderedSet<int>& taken);

    bool CalculateFairy();
    bool KeepsTarget(FairySkill& fairy, int& targets) const;
    int SetFairyAimBall();
    int NeatenAimBall();
    BubbleType IsAimBubbleType(const BallBase& ball) const;

    template <class F>
    void EachAround(int index, F&& visit);  // the balls of the first two rings
    void ChangNeighborColor(int index, EColorType color);
    void VariantNeighborBall(int index);
    void CheckGameOver();
    void EndRound();

    SkillType _ballSkill = SkillType::None;
    EColorType _removeColor = EColorType::None;
    std::optional<::MatchInfo> _matchInfo;
    OrderedSet<int> _standbyBalls;
    OrderedMap<int, EColorType> _dyeColorDic;      // cells whose neighbours take a colour at the round's end
    OrderedSet<int> _variantBallDic;               // cells whose neighbours become plain balls then
    OrderedMap<int, std::vector<int>> _unlockDic;  // opened locks: cell and directions of their chains
    std::vector<int> _targetBallList;
    OrderedMap<BubbleType, int> _fairyAimDic;  // what the level's fairies prefer, with weights
    int _skillRound = 0;
    int _collectNum = 0, _dropNum = 0, _dropNumExButt = 0, _skillWipeNum = 0;
    bool _isInvalid = true;  // this shot removed nothing so far
};

// Who makes the board of a mode. A mode registers itself in its own file:
//     const GameMold<SavePetGameMold> mold(GameType::SavePet);
class GameMolds {
public:
    using Maker = std::unique_ptr<GameBase> (*)(const LevelConf& level);
    static void Register(GameType type, Maker maker);
    static std::unique_ptr<GameBase> Make(const LevelConf& level);  // none for an unknown mode
};
template <class Mold>
struct GameMold {
    explicit GameMold(GameType type) {
        GameMolds::Register(
            type, [](const LevelConf& level) -> std::unique_ptr<GameBase> { return std::make_unique<Mold>(level); });
    }
};
