// Rules of the clear-all mode, which is won when the board is empty.
#include "board/game_base.h"
#include "foundation/tables/game_modes.h"

namespace {

class ClearAllGameMold final : public GameBase {
public:
    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<ClearAllGameMold>(*this); }
    bool CheckIsWin() const override { return GameBallNum() == 0; }
};

const GameMold<ClearAllGameMold> ClearAllMode(GameType::CleanAll);

}  // namespace
