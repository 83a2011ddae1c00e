// Developer overlay in a level: the counters of the collect event.
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"

namespace {

// Reads the board's counters through GameTypeMgr at each update and keeps no copy, so a label is
// as fresh as the last event that redrew it.
class CollectStatisticsView final : public Component {
public:
    void OnCreate() override {
        const GameBase& board = GameTypeMgr::Instance().GameModel();
        // These two totals are read once, at creation, and later changes to them are not shown.
        // The other four labels keep their initial text until their event first fires.
        Show(*_allBallNum, board.AllBallNum);
        Show(*_redBallNum, board.TomatoNum);
        EnumEvent::Register(EventDefine::CollectDrop, {this, &CollectStatisticsView::ShowDrops});
        EnumEvent::Register(EventDefine::GameSmallRoundDrop, {this, &CollectStatisticsView::ShowWipes});
    }

private:
    void ShowDrops() {
        const GameBase& board = GameTypeMgr::Instance().GameModel();
        Show(*_dropBallNumA, board.DropNum());
        Show(*_dropBallNumB, board.DropNumExButt());
    }
    // Runs on GameSmallRoundDrop, apart from the drop counters, which follow CollectDrop. The
    // board must have updated its counts before it sends either event, or the labels lag behind by
    // one.
    void ShowWipes() {
        const GameBase& board = GameTypeMgr::Instance().GameModel();
        Show(*_skillWipeNum, board.SkillWipeNum());
        Show(*_tomatoWipeNum, board.CollectNum());
    }
    static void Show(Text& label, int number) { label.SetText(std::to_string(number)); }

    Part<Text> _allBallNum{this, "AllBallNum"}, _redBallNum{this, "RedBallNum"};
    Part<Text> _dropBallNumA{this, "DropBallNumA"}, _dropBallNumB{this, "DropBallNumB"};
    Part<Text> _skillWipeNum{this, "SkillWipeNum"}, _tomatoWipeNum{this, "TomatoWipeNum"};
};

const Registered<CollectStatisticsView> CollectStatisticsViewClass("CollectStatisticsView");

}  // namespace
