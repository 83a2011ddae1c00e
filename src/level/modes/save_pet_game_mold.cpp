#include "level/modes/save_pet_game_mold.h"

#include "engine/base/random.h"
#include "foundation/tables/game_modes.h"

namespace {

const GameMold<SavePetGameMold> SavePetMode(GameType::SavePet);

}  // namespace

void SavePetGameMold::InitBallsDic() {
    _maxProgress = 0;
    EachBall(0, GetMaxDicIndex(), [&](const BallBase& ball) {
        _maxProgress += ball.BubbleType() == BubbleType::SafeCat;
        return false;
    });
    GameBase::InitBallsDic();
}

void SavePetGameMold::AddOneSaveNum() {
    if (_saveNum < _maxProgress) {
        _saveNum++;
        UpdateProgress();
    }
    ChangSaveNumEvent(_saveNum);
}

int SavePetGameMold::GetRandomPetId() const {
    std::vector<int> ids;
    EachBall(0, GetMaxDicIndex(), [&](const BallBase& ball) {
        if (ball.BubbleType() == BubbleType::SafeCat && ball.ColorType() != EColorType::None) {
            ids.push_back(PlainBallId(ball.ColorType()));
        }
        return false;
    });
    return ids.empty() ? BallConfig::DefaultBall : ids[size_t(BoardRandom().Below(int(ids.size())))];
}
