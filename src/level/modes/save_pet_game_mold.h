// Rules of the pet rescue mode, which is won when every pet has been wiped or dropped.
#pragma once
#include "board/game_base.h"
#include "board/roles.h"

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
