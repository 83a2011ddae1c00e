#include "balls/normal_ball.h"

#include "board/grid/flower_layout.h"
#include "board/model.h"
#include "board/pieces/ball_kinds.h"
#include "engine/base/random.h"

namespace {

const BallKind<NormalBall> plain(BubbleType::Rezoru);
const BallKind<StartRandomBall> random(BubbleType::StartRandom);
const BallKind<StoneBall> stone(BubbleType::Stone);
const BallKind<EmptyBall> balloon(BubbleType::Empty);
const BallKind<RotateMapBall> flower(BubbleType::RotateMapBall);
const BallKind<BallBase> wood(BubbleType::WoodShell);

// Looks up the flower by cell, since its balls are created before it is in play.
const std::vector<EColorType>& GetTotolColors(const LevelConf& level, int index) {
    if (level.gameMold != GameType::RotateMap || level.RotateColor.empty()) return level.TotolColors;
    const size_t flower = size_t(FlowerLayout::FlowerOf(index));
    return flower < level.RotateColor.size() ? level.RotateColor[flower].ColorTypes : level.TotolColors;
}

}  // namespace

bool NormalBall::NormalEliminate(const BallBase& near, EColorType color) const {
    if (_isWiped || _colorType == EColorType::None || !EliNormalEliminate()) return false;
    return _colorType == (color == EColorType::None ? near.ColorType() : color);
}

int NormalBall::ChangeNormalColor(EColorType color) {
    if (IsCloseSwitchEle() || IsLocked()) return 0;
    if (color == _colorType) return 1;
    const EColorType old = _colorType;
    if (BubbleType() == ::BubbleType::Rezoru) SetBallConfig(*BallConfMgr::Instance().GetBallConfig(PlainBallId(color)));
    _colorType = color;
    TellColorChange(old, color);
    IsWaitChangeColor = true;
    return 1;
}

void StartRandomBall::SetBallOffset(int index) {
    NormalBall::SetBallOffset(index);
    if (_isRandom) return;
    _isRandom = true;
    const std::vector<EColorType>& colors = GetTotolColors(Model().Level(), index);
    const int drawn = BoardRandom().Below(colors.empty() ? 4 : int(colors.size()));
    const EColorType color = colors.empty() ? EColorType(drawn + 1) : colors[size_t(drawn)];
    if (const auto* config = BallConfMgr::Instance().GetBallConfig(PlainBallId(color))) SetBallConfig(*config);
}

int StoneBall::FairyAimType() const {
    const int result = BallBase::FairyAimType();
    return result ? result : 1;
}
