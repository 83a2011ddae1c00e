// Rules of the clear-all and pet rescue modes, which need no end-of-round step.
#pragma once
#include "board/game_base.h"
#include "board/roles.h"

// Won when the board is empty.
class ClearAllGameMold : public GameBase {
public:
    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<ClearAllGameMold>(*this); }
    bool CheckIsWin() const override { return GameBallNum() == 0; }
};

// Won when every pet has been wiped or dropped.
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
