// The board of one level and its rules. Each mode is a subclass (level/). It decides everything at once and never
// waits: whoever plays the level (its view, or headless_game.h) calls the next step when the last one has been shown.
//
//     shot       AddBallDicByFlyBall, BallFlyTouch      places the ball, works out every wipe, then announces them
//     (202) drops      CalculateDropOutBall small end  DelayWipeInfo, FairyRoundBegin         true: fairies have set
//     out, and their wipes and drops follow acting     CheckEnterInitia                       balls that act by
//     themselves; announces 227 end        EndStandby, GameRoundEnd               won, lost, or the next shot
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "board/board_balls.h"
#include "board/color_energy.h"
#include "board/element_ball_info.h"
#include "board/fairy_skill.h"
#include "board/game_statistics.h"
#include "board/launcher_colors.h"
#include "board/screen_info.h"
#include "engine/base/delegate.h"
#include "foundation/level_conf.h"

class GameBase : public Object, public BoardBalls, public LauncherColors, public ColorEnergy {
public:
    explicit GameBase(const LevelConf& level);
    GameBase(const GameBase& other);  // between shots only
    virtual ~GameBase();
    virtual std::unique_ptr<GameBase> Copy() const = 0;
    const LevelConf& Level() const { return *_level; }

    // Building the board
    virtual void InitAllBallData();  // every ball of the level file, then InitBallsDic
    virtual void InitBallsDic();
    // A ball that is nowhere yet, from its id and those of its elements. `index`: the cell a gift is for.
    BallBase& CreateNewBallData(std::span<const int> ids, int index = -1);
    BallBase& CreateNewBallData(int id) { return CreateNewBallData(std::span(&id, 1)); }
    static std::unique_ptr<ElementBase> CreateElementData(int id);  // none for an unknown id

    // What the mode's view does to the board before the next shot, at once and unseen. `land` lets those fly that an
    // aircraft has carried off.
    virtual void SettleRound(const std::function<void()>&) {}

    // What a mode decides
    virtual int GetCurProgress() const { return 1; }
    virtual int GetMaxProgress() const { return _maxProgress; }
    virtual bool CheckIsWin() const { return false; }
    virtual bool CheckIsLose() const;  // the launcher is empty
    virtual void UpdateProgress();
    virtual void CleanData();
    virtual bool IsEmpty(int index) const;
    virtual int CalculateMeshPos() const;  // rows by which the board is scrolled up; -1: it doesn't fill the screen
    virtual void RoundEndAction();
    virtual void InitCurMinMaxIndex();
    virtual int MaxIndex() const { return 9999; }  // no ball may fly to a cell beyond it
    // What only one mode answers
    virtual bool IsBossHarmBall(int) const { return false; }
    virtual void AddOneSaveNum() {}                        // a pet is safe
    virtual int GetRandomPetId() const { return 0; }       // a ball for a pet, 0 without pets
    virtual bool IsBossHurt() { return false; }            // asked when a small round's drops begin
    virtual float GetRotateMapAngle() const { return 0; }  // degrees, 0 to 360

    // Skills armed for the next shot: colour skills add up, an item's skill stands alone
    SkillType BallSkill() const { return _ballSkill; }
    bool AddBallSkillState(SkillType skill);
    bool AddPropSkill(SkillType skill);
    bool RemovePropSkill();
    bool HasPropSkill() const;
    bool HasBallSkill(SkillType skill) const { return (int(_ballSkill) & int(skill)) == int(skill); }
    void InitBallSkill() { _ballSkill = SkillType::None; }
    void ConsumeSkillItem();  // when the shot is released

    // A shot
    void AddGameRound();
    int GameRound() const { return _gameRound; }
    void BallStartFly() { _isInvalid = true; }
    bool IsRemoveEmptyBall(int index);               // takes away a balloon that the shot touches
    BallBase* FindBreakCrashBall(int target) const;  // the black hole that swallows a shot on its way there
    // Places the ball and works out every wipe. `remove` is the colour chosen for the rainbow ball. False: it can't lie
    // there.
    bool AddBallDicByFlyBall(int index, BallBase* ball, EColorType remove = EColorType::None);
    void BallFlyTouch();        // after the hit was shown: what it does to its neighbours; announces the wipes
    void FlyBallTouchBottom();  // the shot fell out; ends the round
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
    BallBase* GetWipeBallById(int id) const { return IsWapeBallById(id) ? GetMadeBall(id) : nullptr; }
    bool IsWapeBallById(int id) const { return _wipeBallId.contains(id); }
    bool IsDropBallById(int id) const { return _dropBalls.contains(id); }
    bool IsWapeBallByIndex(int index) const;  // an empty cell counts as wiped
    bool IsFairyTarget(int index) const;      // a fairy of the last fairy round is on its way there

    // After the wipes
    void CalculateDropOutBall();
    void DelayWipeInfo();
    bool FairyRoundBegin();
    void CheckEnterInitia();
    void GameRoundEndInitia();

    // Balls that an aircraft carries to another cell
    bool EndStandby();          // each gets its cell; false when there is none
    int ChangeStandbyToDrop();  // those that fall after all; answers how many
    void RemoveDropBallData();
    void LandStandbyBall(int id);  // one has arrived at its cell, or falls from there
    bool IsInStandby(int id) const { return _standbyBalls.contains(id); }
    const OrderedSet<int>& StandbyBalls() const { return _standbyBalls; }

    // The end of the round. A view that must show something first adds itself and calls the continuation later.
    void ResortScreenColor();
    void GameClockBallInitiative();  // the clocks count, then 228
    void GameRoundEnd();
    using Continuation = std::function<void()>;
    Delegate<void(Continuation)> EndRoundEvent;

    Listeners<BallBase&> NewBallEvent;  // the rules put a ball into an empty cell; it needs a view

    // Changing balls in place
    void ReplaceBallsDic(int index, BallBase& ball);  // it takes over cell and elements
    void ChgIndexMapId(int oldIndex, int id);         // a ball has moved to its new cell
    void OnBallColorChange(const BallChangeColorParam& change);
    void RemoveBallColor(BallBase& ball, EColorType color);
    void UpdateMirrorBallColor();
    void DicRemoveBall(int id);
    std::vector<int> GetReplaceListRandom(int count) const;  // cells for the balls of a win streak
    void WinStreakRandomReplaceOne(int index, int ballId);

    // What is on screen
    static constexpr int ScreenRow = 10;  // rows above the deepest ball
    void InitCurScreenBalls();
    OneScreenInfo& CurScreenInfo() { return _curScreenInfo; }
    std::vector<int> GetScreenAllBallList() const;
    bool CurBallIsInScreen(int index) const;
    int GetMaxBallIndex(bool ignoreShooter) const;  // the deepest ball at rest, -1 on an empty board
    int TriggerIndex() const { return _triggerBall ? _triggerBall->Index() : -1; }
    bool IsScreenAllBallColor(EColorType color) const;
    std::vector<EColorType> StatisticsScreenColor() const;
    EColorType RandomScreenBallExistColor() const;
    EColorType RandomCurScreenColor() const;
    EColorType RandomExistColor() const;
    EColorType GetRandomColor() const;
    EColorType RandomColor(EColorType exclude) const;
    virtual const std::vector<EColorType>& GetTotolColors() const;
    bool IsRoundRandomBallsColor(EColorType color) const;

    // Aiming
    bool IsBallAdjacent(int index) const;  // an empty cell beside something that a shot sticks to
    std::vector<Hex> GetRemoveColorNeighbor(int index) const;
    void AddGuideIndex(int index) { _guideIndexs.insert(index); }
    bool IsGuideIndex(int index) const { return _guideIndexs.contains(index); }

    // Records of the current small round by the cell that set them off, -1 for the laser
    OrderedMap<int, WipeRecord> ElemInfoDic;
    const OrderedSet<int>& DropBalls() const { return _dropBalls; }   // that fell in this small round
    const OrderedSet<int>& WipeBalls() const { return _wipeBallId; }  // wiped since the shot
    ::MatchInfo& MatchInfo();                                         // of this round, made when somebody asks
    std::vector<std::vector<std::shared_ptr<FairySkill>>> FairyList;  // by fairy round
    int SkillRound() const { return _skillRound; }
    RoundStatistics Statistics;
    int AllBallNum = 0, TomatoNum = 0;  // plain balls of the level, and the red ones
    int CollectNum() const { return _collectNum; }
    int DropNum() const { return _dropNum; }
    int DropNumExButt() const { return _dropNumExButt; }
    int SkillWipeNum() const { return _skillWipeNum; }

protected:
    bool AddBallsDic(int index, BallBase& ball);  // false when the cell is taken
    void ListBall(BallBase& ball);  // enters it under its colours and among the balls that act by themselves
    void UnlistBall(BallBase& ball);
    void PlaceLevelBall(int index, BallBase& ball);
    void DropBall(BallBase& ball, bool pushedOff);  // falls, or takes off; DropOut follows once all have
    void FreeStandbyCells();
    void PushOff(int row);  // everything from this row on falls off the board
    void PlaceNewBall(int index, BallBase& ball);
    void FreedAllFetters();
    int GetMaxIndexIgnoreTriBall() const;
    template <class F>
    void EachBall(int from, int to, F&& visit) const;  // the balls of these cells in their order; true stops

    const std::shared_ptr<const LevelConf> _level;
    int _maxProgress = 0, _gameRound = 0;
    int _curMinRow = -1, _curMaxRow = -1, _curMinIndex = -1, _curMaxIndex = -1;  // what is on screen
    mutable int _curMaxOffset = 0;  // the deepest ball when the board's place was last asked for
    OrderedSet<int> _wipeBallId, _dropBalls, _standbyBalls;
    BallBase* _triggerBall = nullptr;  // the shot

private:
    template <class F>
    void EachScreenBall(F&& visit) const;  // that count when colours are looked for
    static EColorType RandomOf(const std::vector<EColorType>& colors);
    void AddBallColor(BallBase& ball);
    bool IsAddGhostCacheBall(int index, BallBase& ball);
    void CalculateDestroyBall(int index);
    void CalculateNormalWipe(BallBase& ball, SkillType skill);
    void CalculateColorSkill(BallBase& ball);
    void CrashRing();
    void WipeNeighbor();
    void TakeOffElements(const OrderedSet<int>& balls);  // those that were hit
    void TargetBallWipe();
    template <class F>
    void EachAround(int index, F&& visit);  // the balls of the first two rings
    void ChangNeighborColor(int index, EColorType color);
    void VariantNeighborBall(int index);
    bool KeepsTarget(FairySkill& fairy, int& targets) const;
    bool IsFreeForStandby(int index, const OrderedSet<int>& taken) const;
    bool FindSameColorSideSpace(BallBase& ball, OrderedSet<int>& taken);
    std::vector<int> RandomSideSpace(size_t count, OrderedSet<int>& taken);
    bool CalculateFairy();
    int SetFairyAimBall();
    int NeatenAimBall();
    BubbleType IsAimBubbleType(const BallBase& ball) const;
    void AddCollectDropBall(const BallBase& ball, bool pushedOff);
    void CheckGameOver();
    void EndRound();
    EColorType RandomWipeScreenColor() const;

    SkillType _ballSkill = SkillType::None;
    EColorType _removeColor = EColorType::None;
    OneScreenInfo _curScreenInfo;
    std::unique_ptr<::MatchInfo> _matchInfo;
    std::array<OrderedSet<int>, 3> _initiaBalls;  // by InitiativeType
    OrderedSet<int> _roundEndSkillBalls, _mirrorBallDic;
    OrderedMap<int, EColorType> _dyeColorDic;      // cells whose neighbours take a colour at the round's end
    OrderedSet<int> _variantBallDic;               // cells whose neighbours become plain balls then
    OrderedMap<int, std::vector<int>> _unlockDic;  // opened locks: cell and directions of their chains
    std::vector<int> _targetBallList;
    OrderedMap<BubbleType, int> _fairyAimDic;  // what the level's fairies prefer, with weights
    std::vector<EColorType> _curScreenColor;
    OrderedSet<int> _guideIndexs;
    int _skillRound = 0;
    int _collectNum = 0, _dropNum = 0, _dropNumExButt = 0, _skillWipeNum = 0;
    bool _isInvalid = true;  // this shot removed nothing so far
};

template <class F>
void GameBase::EachBall(int from, int to, F&& visit) const {
    for (int index = std::max(from, 0); index <= std::min(to, GetMaxDicIndex()); index++) {
        BallBase* ball = GetBallBaseByIndex(index);
        if (ball && visit(*ball)) return;
    }
}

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
