// The rules of a level. Each mode is a subclass (level/). The rules decide each step at once and never wait: whoever
// plays the level (round_stage.h in the scene, headless_game.h without one) calls the next step of a round when the
// last one has been shown.
// 1. ReleaseShot.
// 2. AddBallDicByFlyBall places the ball and works out every wipe; BallFlyTouch announces them (202).
// 3. SmallRoundBallDrop, then SmallRoundEnd. While that answers true, fairies have set out and this step repeats.
// 4. The balls that act by themselves have done so (227): InitiativeDrop, EndStandby, UpdateLanding.
// 5. FinishRound: won, lost, or the next shot.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "board/board_state.h"
#include "board/game_statistics.h"
#include "board/rules/fairy_skill.h"

class GameBase : public BoardState {
public:
    using BoardState::BoardState;
    virtual std::unique_ptr<GameBase> Copy() const = 0;  // between shots only
    void InitBallsDic() override;
    virtual void CleanData();
    void ClearCollectData();

    // What a mode decides
    virtual int GetCurProgress() const { return 1; }
    virtual int GetMaxProgress() const { return _maxProgress; }
    virtual bool CheckIsWin() const { return false; }
    virtual bool CheckIsLose() const;  // the launcher is empty
    virtual void UpdateProgress();
    virtual void RoundEndAction();
    virtual int MaxIndex() const { return 9999; }  // no ball may fly to a cell beyond it
    // The mode's end of the round for a game without a view: the steps that its view would call between animations.
    virtual void SettleRound() {}

    // The steps of a round, see above. `show` lets the views of the dropped balls fall.
    using Show = std::function<void()>;
    void ReleaseShot();
    virtual void SmallRoundBallDrop(const Show& show);
    bool SmallRoundEnd();
    bool HasTurned() const { return _hasTurned; }  // a turn ball has acted in this round
    void InitiativeDrop(const Show& show);
    void FinishRound();
    int GameRound() const { return _gameRound; }  // shots so far
    int RoundStep() const { return _roundStep; }  // steps since the last shot was released

    // Skills armed for the next shot: colour skills add up, an item's skill stands alone
    SkillType BallSkill() const { return _ballSkill; }
    bool AddBallSkillState(SkillType skill);
    bool AddPropSkill(SkillType skill);
    bool RemovePropSkill();
    bool HasPropSkill() const;
    bool HasBallSkill(SkillType skill) const { return (int(_ballSkill) & int(skill)) == int(skill); }
    void ConsumeSkillItem();

    // A shot
    // Whether an aim marks its target and the balls around it react. `isCut`: there is a balloon on its way.
    bool IsAimShown(int target, bool isCut) const;
    void BallStartFly() { _isInvalid = true; }
    bool IsRemoveEmptyBall(int index);               // takes away a balloon that the shot touches
    BallBase* FindBreakCrashBall(int target) const;  // the black hole that swallows a shot to this cell, or null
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
    bool IsFairyTarget(int index) const;  // a fairy of the last fairy round is on its way there
    // Records of the current small round by the cell that set them off, -1 for the laser
    OrderedMap<int, WipeRecord> ElemInfoDic;
    bool AddElemInfoDic(const WipeRecord& record);  // false when its cell has one
    ::MatchInfo& MatchInfo();                       // of this round, made when somebody asks
    bool HasMatchInfo() const { return _matchInfo.has_value(); }
    std::vector<std::vector<std::shared_ptr<FairySkill>>> FairyList;  // by fairy round
    int SkillRound() const { return _skillRound; }

    void CalculateDropOutBall();  // what has lost its hold falls

    // Balls that an aircraft carries to another cell
    bool EndStandby();         // each gets its cell; false when there is none
    void UpdateLanding();      // they have arrived at their cells, or fall from there
    void SettleStandby();      // both at once
    void RebackStandbyBall();  // they return to the cells they have now, without a flight
    void ClearStandbyBalls() { _standbyBalls.clear(); }
    bool IsInStandby(int id) const { return _standbyBalls.contains(id); }
    void ForeachStandbyBalls(const std::function<void(int id)>& visit) const;

    // The end of the round. A view that must show something first sets the event and calls the continuation later.
    using Continuation = std::function<void()>;
    Delegate<void(Continuation)> EndRoundEvent;

    // The balls of a win streak, before the first shot
    std::vector<int> GetReplaceListRandom(int count) const;  // cells for them
    int ReplacementId(size_t place) const;                   // the record for the cell at this place of that list
    void WinStreakRandomReplaceOne(int index, int ballId);
    void WinStreakRandomReplace(const std::vector<int>& cells);
    Listeners<int> BallReplacedEvent, TomatoReplacedEvent;  // with the cell, for the view

    GameStatistics Statistics;
    int CollectNum() const { return _collectNum; }
    int DropNum() const { return _dropNum; }
    int DropNumExButt() const { return _dropNumExButt; }
    int SkillWipeNum() const { return _skillWipeNum; }

protected:
    void SetOverDropBall(int row);   // everything from this row on falls off the board
    virtual void FreedAllFetters();  // the chains of every lock that was opened
    virtual void FreedBallFetters(int lock, const std::vector<int>& directions);

    int _maxProgress = 0;

private:
    void AddGameRound();
    void InitBallSkill() { _ballSkill = SkillType::None; }
    void RemoveEmptyBallData(int id);
    bool AddBallByFlyBall(int index, BallBase& ball);
    void CollectWipeBubble(const BallBase& ball, SkillType skill);
    void ReplaceBall(int index, int ballId);
    void UpdateBallIndex(int id, int index);
    int ChangeStandbyToDrop();  // those that fall after all; answers how many
    void RemoveDropBallData();
    bool IsAddGhostCacheBall(int index, BallBase& ball);
    void CalculateDestroyBall(int index);
    void CalculateNormalWipe(BallBase& ball, SkillType skill);
    void CalculateColorSkill(BallBase& ball);
    EColorType RandomWipeScreenColor() const;
    void CrashRing();
    void OnCrashSkill();
    void WipeNeighbor();
    void TakeOffElements(const OrderedSet<int>& balls);  // those that were hit
    void TargetBallWipe();

    void DropBall(BallBase& ball, bool pushedOff);  // falls, or takes off
    void AddCollectDropBall(const BallBase& ball, bool pushedOff);
    bool CheckIsAllDestory() const;
    void AddStandbyBall(int id) { _standbyBalls.insert(id); }
    void RemoveStandbyBall(int id) { _standbyBalls.erase(id); }
    void RemoveBallFromStandby();  // frees the cells of all standby balls
    bool IsFreeForStandby(int index, const OrderedSet<int>& taken) const;
    bool FindSameColorSideSpace(BallBase& ball, OrderedSet<int>& taken);
    std::vector<int> RandomSideSpace(size_t count, OrderedSet<int>& taken);

    void DelayWipeInfo();
    bool FairyRoundBegin();
    bool CalculateFairy();
    bool KeepsTarget(FairySkill& fairy, int& targets) const;
    int SetFairyAimBall();
    void InitFairyAimDic();
    void InitFairyAimBallDic();
    int NeatenAimBall();
    int RandomAllBall(FairySkill& fairy);
    BubbleType IsAimBubbleType(const BallBase& ball) const;

    template <class F>
    void EachAround(int index, F&& visit);  // the balls of the first two rings
    void ChangNeighborColor(int index, EColorType color);
    void VariantNeighborBall(int index);
    int VariantBallData(int index, EColorType color);  // answers the new ball's id
    void CheckEnterInitia();
    void GameRoundEndInitia();
    void TriggerVariantBall();
    void TriggerDyeingBall();
    void TriggerInitiaBall();
    void ResortScreenColor();
    void GameClockBallInitiative();
    void WipeBallFinish();
    void GameRoundEnd();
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
    OrderedMap<BubbleType, int> _fairyAimDic;                   // what the level's fairies prefer, with weights
    OrderedMap<BubbleType, std::vector<int>> _fairyAimBallDic;  // this fairy round's cells of each of those kinds
    std::vector<int> _fairyAimAllBall;                          // and all that a fairy may strike
    int _skillRound = 0, _gameRound = 0, _roundStep = 0;
    int _collectNum = 0, _dropNum = 0, _dropNumExButt = 0, _skillWipeNum = 0;
    bool _isInvalid = true;                         // this shot removed nothing so far
    bool _hasTurned = false, _hasVariants = false;  // in this round; either can leave balls without a hold
};

float GetRotateMapAngle(const GameBase& board);  // 0 in the modes that don't turn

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
