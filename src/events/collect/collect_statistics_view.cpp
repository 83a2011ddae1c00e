// For developers, in a level: what the collect event counts.
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"

namespace {

class CollectStatisticsView final : public Component {
public:
    void OnCreate() override {
        const GameBase& board = GameTypeMgr::Instance().GameModel();
        Show("AllBallNum", board.AllBallNum);
        Show("RedBallNum", board.TomatoNum);
        EnumEvent::Register(EventDefine::CollectDrop, {this, &CollectStatisticsView::ShowDrops});
        EnumEvent::Register(EventDefine::GameSmallRoundDrop, {this, &CollectStatisticsView::ShowWipes});
    }

private:
    void ShowDrops() {
        const GameBase& board = GameTypeMgr::Instance().GameModel();
        Show("DropBallNumA", board.DropNum());
        Show("DropBallNumB", board.DropNumExButt());
    }
    void ShowWipes() {
        const GameBase& board = GameTypeMgr::Instance().GameModel();
        Show("SkillWipeNum", board.SkillWipeNum());
        Show("TomatoWipeNum", board.CollectNum());
    }
    void Show(const char* name, int number) { node->Find(name)->Get<Text>()->SetText(std::to_string(number)); }
};

const Registered<CollectStatisticsView> CollectStatisticsViewClass("CollectStatisticsView");

}  // namespace
