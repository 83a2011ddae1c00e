// The tasks of the room as a list. Who pays for one sees the list close, and the room build it.
#include "core/event_bus.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/signal.h"
#include "engine/text/text.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "home/area_conf.h"
#include "home/area_module.h"
#include "home/area_task_conf.h"
#include "home/build_show.h"
#include "home/room_loader.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_module.h"
#include "rewards/rewards_tip.h"
#include "ui/base_view.h"
#include "ui/top_bar.h"
#include "ui/ui_mgr.h"

namespace {

// Lists up to three current tasks and passes a paid one on to AreaModule. Pay lets the stars fly,
// notes the task in _buildTaskId and closes the list; HideEndCallBack then calls PayTask, once the
// list is out of the way. When the list opens with a finished task or a finished area, FollowUp
// ticks the row off, moves the others up, fills the bar and refills the rows. _rows and _places
// share their index, which is also the index into CurTaskIds.
constexpr int RowCount = 3;

AreaModule& Area() {
    return DataManager::Get<AreaModule>();
}

class TaskItemView final : public Component {
public:
    int task = 0;
    Listeners<> ticked;

    // Rows are reused for new tasks, so the tick and the button's scale are put back here. The id
    // must be one that has a config, whose fields are read straight away.
    void SetTaskId(int id) {
        task = id;
        const TaskConf* conf = Area().GetTaskConfById(id);
        _taskText->SetKey("^" + conf->TaskName);
        _starNum->SetText(std::to_string(conf->Cost));
        _icon->SetPicture(Rooms::Instance().Current().GetTaskIcon(id));
        node->Find("Tick")->SetOn(false);
        node->Find("DoIt")->SetScale(1);
    }
    void OnTickShowOk() { ticked(); }

private:
    Part<Image> _icon{this, "Image"};
    Part<Text> _taskText{this, "TaskName"}, _starNum{this, "DoIt/Num"};
};

class TaskView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        const Ref<Button> gift = node->Find("AreaProgress/Gift")->Get<Button>();
        gift->onClick.Add({this, [this, gift] {
                               if (IsFreeze()) return;
                               RewardsTip::Open(node->Find("TipRoot"), gift, Area().GetCurFinishRewards(),
                                                "RewardTip/RewardsTipUp");
                           }});
        for (int i = 0; i < RowCount; i++) {
            const Ref<Node> row = node->Find("TaskScroll/Viewport/Content/Empty/TaskItem" + std::to_string(i));
            // Kept before FollowUp moves a row, so that ShowRows can put the rows back.
            _places.push_back(row->Position());
            _rows.push_back(row->Get<TaskItemView>());
            // Captures the row rather than its task id, because the row's task changes when the
            // list is refilled.
            row->Find("DoIt")->Get<Button>()->onClick.Add({this, [this, item = _rows.back()] { OnDoitClick(item); }});
        }
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        node->Find("TipRoot")->SetOn(false);
        _areaName->SetKey("^" + ConfigMgr::Get<AreaConf>().Find(Area().Id)->AreaName);
        SetProgress(float(Area().GetInitProgress()));
        ShowRows();
        ShowStarBar();
        if (Area().CurFinishId > 0 || Area().IsFinish()) Run(FollowUp());
    }

    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        // The exchange resets the task, so one payment leads to one PayTask call. 0 means the list
        // was closed without paying.
        if (const int task = std::exchange(_buildTaskId, 0)) Area().PayTask(task);
    }

private:
    void ShowRows() {
        for (int i = 0; i < RowCount; i++) {
            const Ref<Node> row = _rows[size_t(i)]->node;
            row->SetOn(i < int(Area().CurTaskIds.size()));
            // FollowUp leaves rows faded out or moved, so position and alpha are restored before
            // reuse.
            row->SetPosition(_places[size_t(i)]);
            row->SetAlpha(1);
            if (row->IsOn()) _rows[size_t(i)]->SetTaskId(Area().CurTaskIds[size_t(i)]);
        }
    }

    void SetProgress(float percent) {
        Insets inset = _handle->GetPlacement().inset;
        // The right inset is the share still to do: on a parent 400 wide, 25 percent gives 400 *
        // 0.75 = 300.
        inset.right = _handle->Parent()->GetSize().width * (1 - percent / 100);
        _handle->SetInset(inset);
        _progressText->SetText(std::to_string(int(percent)) + "%");
    }

    // What was done is ticked off, the others move up, new ones come.
    Routine FollowUp() {
        // Lives in the coroutine's frame, so touches stay blocked across the waits below until
        // FollowUp ends.
        const TouchBlock block = BlockTouches();
        const int before = Area().GetInitProgress();
        for (size_t i = 0; i < _rows.size(); i++) {
            if (!_rows[i]->node->IsOn() || _rows[i]->task != Area().CurFinishId) continue;
            Signal ticked;
            _rows[i]->ticked.Add(ticked.Raiser());
            _rows[i]->node->Get<Animator>()->Play("Tick");
            co_await ticked.Wait();
            // The listener refers to a Signal that ends with this pass of the loop, so it is
            // removed first.
            _rows[i]->ticked.Clear();
            co_await Fade(_rows[i]->node, 0, 0.5);
            // These moves aren't awaited, so the rows below slide up together while the bar fills.
            // With row 0 done, row 1 goes to place 0 and row 2 to place 1. They take 0.5, as long
            // as the 0.3 of the bar and the 0.2 pause, after which ShowRows resets positions.
            for (size_t j = i + 1; j < _rows.size(); j++) Move(_rows[j]->node, _places[j - 1], 0.5);
        }
        co_await Vary(this, before, Area().GetProgress(), 0.3, {this, &TaskView::SetProgress});
        co_await Seconds(0.2);
        Area().GetNextTaskIds();
        if (Area().CurFinishId > 0) Area().ClearFinishTaskId();
        // Has to follow GetNextTaskIds, so that the rows are filled from the tasks that are
        // current by then.
        ShowRows();
        if (Area().IsFinish()) BuildShow::Instance->OpenGift();
    }

    void OnDoitClick(Ref<TaskItemView> item) {
        if (IsFreeze() || Area().TaskIsFinish(item->task)) return;
        if (DataManager::Get<PropModule>().IsEnough(PropID::Star, Area().GetTaskCost(item->task))) {
            Run(Pay(item));
        } else {
            // Set before PopView, so it is in place when that closes this list: the list leaves to
            // the left while EarnStars enters from the right.
            Style = PopupStyle::MoveOutLeft;
            UIMgr::Instance->PopView("EarnStars", PopType::CloseAll, PopupStyle::MoveInRight);
        }
    }

    Routine Pay(Ref<TaskItemView> item) {
        const int cost = Area().GetTaskCost(item->task);
        // Held until the coroutine ends, so no second press can start another payment while the
        // stars fly.
        const TouchBlock block = BlockTouches();
        const Ref<TopBar> stars = PopMask->Find("Top/TopNode/TopStar")->Get<TopBar>();
        co_await stars->PlayUseStar(cost, item->node->Find("DoIt/Image"));
        // Must be set before the list is closed, since HideEndCallBack reads it when the hiding is
        // over.
        _buildTaskId = item->task;
        UIMgr::Instance->DestoryTopView(false);
    }

    Part<Text> _areaName{this, "Title/AreaName"}, _progressText{this, "AreaProgress/Progress/Text"};
    Part<Node> _handle{this, "AreaProgress/Progress/Handle"};
    std::vector<Ref<TaskItemView>> _rows;
    std::vector<Point> _places;
    int _buildTaskId = 0;
};

const Registered<TaskItemView> TaskItemViewClass("TaskItemView");
// Makes OnTickShowOk callable by name. FollowUp waits for that call after playing "Tick", and
// nothing here makes it directly; under another name the wait wouldn't end.
const Operation<TaskItemView> Ticked("OnTickShowOk", &TaskItemView::OnTickShowOk);
const Registered<TaskView> TaskViewClass("TaskView");

}  // namespace
