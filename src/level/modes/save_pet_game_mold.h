// The two modes without a rule at the end of the round.
#pragma once
#include "board/game_base.h"
#include "board/roles.h"

// Every ball must go.
class ClearAllGameMold : public GameBase {
public:
    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<ClearAllGameMold>(*this); }
    bool CheckIsWin() const override { return GameBallNum() == 0; }
};

// Every pet must be wiped or fall.
class SavePetGameMold : public GameBase, public SavesPets {
public:
    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<SavePetGameMold>(*this); }
    void InitBallsDic() override;
    int GetCurProgress() const override { return _saveNum; }
    bool CheckIsWin() const override { return _saveNum >= GetMaxProgress(); }
    void AddOneSaveNum() override;
    int GetRandomPetId() const override;

    Listeners<int> ChangSaveNumEvent;  // with the number of pets saved

private:
    int _saveNum = 0;
};
