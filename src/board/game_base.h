// The rules of a level; each mode is a subclass (level/modes). Every step is computed at once and never waits.
// The caller (round_stage.h in the scene, headless_game.h without one) calls the next step when the animation of the
// last one has finished:
//   1. ReleaseShot.
//   2. AddBallDicByFlyBall places the ball and computes its wipes; BallFlyTouch dispatches them (WipeBallList).
//   3. SmallRoundBallDrop, then SmallRoundEnd. While that returns true, fairies are flying and this step repeats.
//   4. After the initiative balls have acted (GameInitiative): InitiativeDrop, EndStandby, UpdateLanding.
//   5. FinishRound. In some modes a figure moves then: while IsFlying, FlyEndAction; then EndStandby and UpdateLanding
//      again. Then follow a win, a loss, or the next shot.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "board/board_state.h"
#include "board/game_statistics.h"
#include "board/grid/convert_coord.h"
#include "board/roles.h"
#include "board/rules/fairy_skill.h"

class GameBase : public BoardState {
public:
    using BoardState::BoardState;
    using Show = std::function<void()>;  // starts the fall of the dropped balls' views

    // What a mode may override. BoardState has the hooks for its board.
    virtual std::unique_ptr<GameBase> Copy() const = 0;  // between shots only
    virtual int GetCurProgress() const { return 1; }
    virtual int GetMaxProgress() const { return _maxProgress; }
    virtual bool CheckIsWin() const { return false; }
    virtual bool CheckIsLose() const;  // the launcher is empty. The player may then buy balls and play on
    virtual void UpdateProgress();     // tells the header; a mode calls it whenever GetCurProgress has changed
    virtual void SmallRoundBallDrop(const Show& show);
    virtual void RoundEndAction();  // nothing falls any more, and a figure may move. Call the base's, too
    virtual bool IsFlying() const { return false; }                  // after a round: a figure on the board has moved
    virtual void FlyEndAction() {}                                   // it has arrived; another flight may follow
    virtual int MaxIndex() const { return ConvertCoord::LastCell; }  // last cell in which a carried ball may land

    void InitBallsDic() override;
    void CleanData();
    void ClearCollectData();

    // The steps of a round, see above
    void ReleaseShot();
    bool SmallRoundEnd();
    bool HasTurned() const { return _hasTurned; }  // a turn ball has acted in this round
    void InitiativeDrop(const Show& show);
    void FinishRound();
    int GameRound() const { return _gameRound; }  // shots so far
    int RoundStep() const { return _roundStep; }  // steps since the last shot was released

    // Skills armed for the next shot. Colour skills combine; an item skill excludes all others.
    SkillType BallSkill() const { return _ballSkill; }
    bool AddBallSkillState(SkillType skill);
    bool AddPropSkill(SkillType skill);
    bool RemovePropSkill();
    bool HasPropSkill() const;
    bool HasBallSkill(SkillType skill) const { return (int(_ballSkill) & int(skill)) == int(skill); }
    void ConsumeSkillItem();

    // Whether the aim marks its target and the balls around it react. `isCut`: a balloon is in the path.
    bool IsAimShown(int target, bool isCut) const;
    void BallStartFly() { _isInvalid = true; }
    bool IsRemoveEmptyBall(int index);               // pops the balloon in this cell; false if there is none
    BallBase* FindBreakCrashBall(int target) const;  // the black hole that swallows a shot to this cell, or null
    // Places the shot and computes its wipes. `remove` is the rainbow ball's colour. Returns false if it can't land
    // there.
    bool AddBallDicByFlyBall(int index, BallBase* ball, EColorType remove = EColorType::None);
    void BallFlyTouch();        // after the hit animation: crashes into the neighbours, starts the wipes
    void FlyBallTouchBottom();  // the shot left the board at the bottom
    void AddWipeBallByRay(const std::vector<int>& cells);
    void StayOverToWipe();  // applies wipes to neighbours and chains, then dispatches WipeBallList
    void InitRoundData();

    // Wipes, called by balls and skills
    void CalculateBallSkill(BallBase& ball, SkillType skill);
    WipeRecord NewWipeRecord(const BallBase& ball, SkillType skill) const;  // an empty record triggered by this ball
    void AddWipeBallList(const WipeRecord& record, const std::vector<Hex>& cells);
    void AddWipeBall(BallBase& ball, SkillType skill);
    void AddTargetBall(int index);  // queues WipeBallList for this cell's record
    void AddUnlockDic(int index, const std::vector<int>& directions);
    int AddFairyToList(std::shared_ptr<FairySkill> fairy, int round);  // returns its index in that round
    FairySkill* GetFairyByIndex(int round, int index) const;
    EColorType AddDyeColorTarget(int index);
    void AddVariantTarget(int index) { _variantBallDic.insert(index); }
    const OrderedMap<int, EColorType>& DyeTargets() const { return _dyeColorDic; }
    const OrderedSet<int>& VariantTargets() const { return _variantBallDic; }
    void DicRemoveBall(int id);
    bool IsFairyTarget(int index) const;  // a fairy of the latest fairy round targets this cell
    // Wipe records of the current small round, keyed by the cell that triggered them; -1 for the laser.
    OrderedMap<int, WipeRecord> ElemInfoDic;
    bool AddElemInfoDic(const WipeRecord& record);  // false if its cell already has a record
    ::MatchInfo& MatchInfo();                       // of this round, created on first use
    bool HasMatchInfo() const { return _matchInfo.has_value(); }
    std::vector<std::vector<std::shared_ptr<FairySkill>>> FairyList;  // by fairy round
    int SkillRound() const { return _skillRound; }

    void CalculateDropOutBall();  // drops all unsupported balls

    // Standby balls: those that an aircraft carries to another cell
    bool EndStandby();     // assigns the landing cells; false if there are no standby balls
    void UpdateLanding();  // lands them, or drops those beyond MaxIndex
    void ClearStandbyBalls() { _standbyBalls.clear(); }
    bool IsInStandby(int id) const { return _standbyBalls.contains(id); }
    void ForeachStandbyBalls(const std::function<void(int id)>& visit) const;

    // A view that animates the end of the round sets EndRoundEvent and calls the continuation when it is done.
    using Continuation = std::function<void()>;
    Delegate<void(Continuation)> EndRoundEvent;

    // Win-streak bonus balls, placed before the first shot
    std::vector<int> GetReplaceListRandom(int count) const;  // picks the cells to replace
    int ReplacementId(size_t index) const;                   // config id for this index in that list
    void WinStreakRandomReplaceOne(int index, int ballId);
    Listeners<int> BallReplacedEvent, TomatoReplacedEvent;  // argument: the cell

    GameStatistics Statistics;
    int CollectNum() const { return _collectNum; }
    int DropNum() const { return _dropNum; }
    int DropNumExButt() const { return _dropNumExButt; }
    int SkillWipeNum() const { return _skillWipeNum; }

    // Not called by the game
    void RebackStandbyBall();  // puts them back in their current cells, without a flight
    void WinStreakRandomReplace(const std::vector<int>& cells);

protected:
    void SetOverDropBall(int row);  // drops this row and all below it
    void FreedAllFetters();         // removes the chains of every opened lock
    void FreedBallFetters(int lock, const std::vector<int>& directions);

    int _maxProgress = 0;

private:
    void AddGameRound();
    void InitBallSkill() { _ballSkill = SkillType::None; }
    void RemoveEmptyBallData(int id);
    bool AddBallByFlyBall(int index, BallBase& ball);
    void CollectWipeBubble(const BallBase& ball, SkillType skill);
    void ReplaceBall(int index, int ballId);
    void UpdateBallIndex(int id, int index);
    int ChangeStandbyToDrop();  // drops standby balls that couldn't land; returns how many
    void RemoveDropBallData();
    bool IsAddGhostCacheBall(int index, BallBase& ball);
    void CalculateDestroyBall(int index);
    void CalculateNormalWipe(BallBase& ball, SkillType skill);
    void CalculateColorSkill(BallBase& ball);
    EColorType RandomWipeScreenColor() const;
    void CrashRing();
    void OnCrashSkill();
    void WipeNeighbor();
    void TakeOffElements(const OrderedSet<int>& balls);  // removes the elements that were hit
    void TargetBallWipe();

    void DropBall(BallBase& ball, bool pushedOff);  // with an aircraft it takes off instead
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
    int VariantBallData(int index, EColorType color);  // returns the new ball's id
    void CheckEnterInitia();
    void GameRoundEndInitia();
    void TriggerVariantBall();
    void TriggerDyeingBall();
    void TriggerInitiaBall();
    void ResortScreenColor();
    void EachClock(void (CountsDown::*act)());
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
    OrderedMap<BubbleType, int> _fairyAimDic;                   // target kinds that fairies prefer, with weights
    OrderedMap<BubbleType, std::vector<int>> _fairyAimBallDic;  // cells of those kinds in this fairy round
    std::vector<int> _fairyAimAllBall;                          // every cell that a fairy may hit
    int _skillRound = 0, _gameRound = 0, _roundStep = 0;
    int _collectNum = 0, _dropNum = 0, _dropNumExButt = 0, _skillWipeNum = 0;
    bool _isInvalid = true;                         // this shot removed nothing so far
    bool _hasTurned = false, _hasVariants = false;  // in this round; either can leave balls unsupported
};

float GetRotateMapAngle(const GameBase& board);  // 0 in the modes that don't rotate

// Factory for the modes' boards. A mode registers itself in its own file:
//     const GameMold<SavePetGameMold> mold(GameType::SavePet);
class GameMolds {
public:
    using Maker = std::unique_ptr<GameBase> (*)(const LevelConf& level);
    static void Register(GameType type, Maker maker);
    static std::unique_ptr<GameBase> Make(const LevelConf& level);  // null for an unknown mode
};
template <class Mold>
struct GameMold {
    explicit GameMold(GameType type) {
        GameMolds::Register(
            type, [](const LevelConf& level) -> std::unique_ptr<GameBase> { return std::make_unique<Mold>(level); });
    }
};
