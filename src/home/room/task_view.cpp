// The open tasks of the room as a list. Paying for one closes the list, and the room builds it.
#include "assets/res_mgr.h"
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/main_loader.h"
#include "home/pages/main_view.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/area_task_conf.h"
#include "home/room/build_show.h"
#include "inventory/prop_module.h"
#include "level_ui/freezable_buttons.h"
#include "rewards/rewards_tip.h"
#include "tutorial/guide_main_view.h"
#include "ui/popups/base_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/progress_bar.h"
#include "ui/widgets/top_bar.h"

namespace {

// The rows are named TaskItem0 to TaskItem2, and EnableRows spells out the same three names, so a
// change here needs one there too. Open tasks beyond this number get no row.
constexpr int TaskMaxNum = 3;

// One row of the list. It shows a task and plays its tick, while TaskView decides what a click
// does and reuses the row for other tasks.
class TaskItemView final : public Component {
public:
    int TaskId() const { return _taskId; }
    Ref<Button> DoIt() const { return _doIt; }

    void SetTaskId(int id, const TaskConf& conf) {
        _taskId = id;
        _taskText->SetKey("^" + conf.TaskName);
        _starNum->SetText(std::to_string(conf.Cost));
        _icon->SetPicture(ResMgr::GetAreaTaskIcon(AreaProgress().GetCurAreaName(), conf.Icon));
        // Rows are reused, so the tick and the button's scale are reset in case the previous task
        // left them changed.
        _tick->SetOn(false);
        _doIt->node->SetScale(1);
    }

    // Ends when the animation calls OnTickShowOk. The flag is cleared before Play, since one left
    // over from an earlier tick would end the wait at once.
    Routine PlayTickShow() {
        _isTicked = false;
        node->Get<Animator>()->Play("Tick");
        co_await Until([this] { return _isTicked; });
    }
    void OnTickShowOk() { _isTicked = true; }

private:
    Part<Image> _icon{this, "Image"};
    Part<Text> _taskText{this, "TaskName"}, _starNum{this, "DoIt/Num"};
    Part<Button> _doIt{this, "DoIt"};
    Part<Node> _tick{this, "Tick"};
    int _taskId = 0;
    bool _isTicked = false;
};

// Each opening rebuilds the rows from AreaProgress in ReinvokeInOnEnable and, if a task has just
// been finished, lets RemoveTask tick it off. A click goes through OnDoitClick to Pay, which plays
// the star animation, stores the task in _buildTaskId and closes the popup. PayTask is called from
// HideEndCallBack, when the popup has been hidden.
class TaskView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        _giftBtn->onClick.Add({this, &TaskView::OnGiftBtnClick});
        for (int i = 0; i < TaskMaxNum; i++) {
            const Ref<Node> row = _taskRoot->Find("TaskItem" + std::to_string(i));
            const Ref<TaskItemView> item = row->Get<TaskItemView>();
            // Rows move between these places later: the row at index i of _taskList belongs at
            // _startPos[i].
            _startPos.push_back(row->Position());
            _rows.push_back(item);
            // The handler captures the row and not a task number, because the row may hold another
            // task by the time it is clicked.
            item->DoIt()->onClick.Add({this, [this, item] { OnDoitClick(item); }});
        }
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        _tipRoot->SetOn(false);
        if (const AreaBaseConf* area = ConfigMgr::Get<AreaConf>().Find(AreaProgress().Id))
            _areaName->SetKey("^" + area->AreaName);
        // The bar starts at the initial value; after a finished task UpdateProgress runs it up to
        // the present one.
        SetProgress(float(AreaProgress().GetInitProgress()));
        LogHelp::LogDebug(LogLabel::System, "Tasks.Count:{}", AreaProgress().CurTaskIds.size());
        _taskList.clear();
        // AddRow takes the first inactive row, so all of them are switched off before the list is
        // filled.
        for (const Ref<TaskItemView>& row : _rows) row->node->SetOn(false);
        for (int task : AreaProgress().CurTaskIds) AddRow(task);
        JudgeGuide();
        if (AreaProgress().IsFinish()) BuildShow::LoadAreaComplete();
        // RemoveTask calls FollowWithGift itself when the area is finished, so the other branch is
        // only for an opening without a task to tick off.
        if (AreaProgress().CurFinishId > 0) {
            Run(RemoveTask());
        } else if (AreaProgress().IsFinish()) {
            Run(BuildShow::FollowWithGift(this, 0.5, false));
        }
        ShowStarBar();
    }

    void ShowPopupStyle(bool isHide) override {
        BaseView::ShowPopupStyle(isHide);
        TopBars::MoveIn(PopMask, BarKind::Star);
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        TopBars::MoveOut(PopMask, BarKind::Star);
        BaseView::HidePopupStyle(std::move(callBack));
    }
    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        // Paying waits until the popup is hidden, so the list doesn't cover the build. The
        // exchange resets the number, and closing without a purchase leaves it 0 and pays nothing.
        if (const int task = std::exchange(_buildTaskId, 0)) AreaProgress().PayTask(task);
    }
    void FreezeOperation() override { EnableRows(false); }
    void RecoverOperation() override { EnableRows(true); }
    void OnDisable() override { RemoveGuideView(); }

private:
    Ref<Node> AddRow(int task) {  // null for an unknown task, or when all rows are in use
        const TaskConf* conf = AreaProgress().GetTaskConfById(task);
        const auto row = std::ranges::find_if(_rows, [](const auto& item) { return !item->node->IsOn(); });
        if (!conf || row == _rows.end()) return nullptr;
        const Ref<Node> added = (*row)->node;
        // The row isn't in _taskList yet, so the size is the index of the first free place: with
        // two rows in use the new one goes to _startPos[2].
        added->SetPosition(_startPos[_taskList.size()]);
        // RemoveTask fades a finished row to 0, and the same row may be reused here.
        added->SetAlpha(1);
        added->SetOn(true);
        (*row)->SetTaskId(task, *conf);
        _taskList.push_back(*row);
        return added;
    }

    void EnableRows(bool enable) {
        EnableButtonsUnlessGuided(*_taskRoot, {"TaskItem0/DoIt", "TaskItem1/DoIt", "TaskItem2/DoIt"}, enable);
    }

    void SetProgress(float percent) {
        SetBarPercent(*_handle, percent);
        // The text drops the fraction, so 66.7 reads "66%".
        _progressText->SetText(std::to_string(int(percent)) + "%");
    }

    // The finished task is ticked off, the others move up, new ones fade in.
    Routine RemoveTask() {
        // Held until the routine ends, so no row can be tapped while the list is changing.
        const InputBlock block = Block(Input::Touches);
        const auto done = std::ranges::find(_taskList, AreaProgress().CurFinishId, &TaskItemView::TaskId);
        // If no row shows the finished task, the tick is skipped and the rest still runs.
        if (done != _taskList.end()) {
            // Keeps its own reference, because the iterator might not stay valid through the waits
            // below.
            const Ref<TaskItemView> row = *done;
            co_await row->PlayTickShow();
            co_await Fade(row->node, 0, 0.5);
            row->node->SetOn(false);
            std::erase(_taskList, row);
        }
        UpdateProgress();
        // The rows close the gap before new ones are added, since AddRow places those directly
        // behind them.
        co_await MoveAlong();
        const Tween fading = ShowNewTask();
        // Without this the next opening would tick off the same task again.
        AreaProgress().ClearFinishTaskId();
        // JudgeGuide leaves the guide unbound while a finished task is on the list, because its
        // row is about to vanish. From here on the top row stays.
        BindGuide();
        if (AreaProgress().IsFinish()) {
            co_await BuildShow::FollowWithGift(this, 0, false);
        } else {
            co_await fading;
        }
    }

    Tween MoveAlong() {
        // The wait is as long as the moves, which all start at 0, so the sequence lasts 0.5
        // seconds even with no rows left.
        const Tween moves = Sequence(this).AppendWait(0.5);
        for (size_t i = 0; i < _taskList.size(); i++) moves.Insert(0, Move(_taskList[i]->node, _startPos[i], 0.5));
        return moves;
    }

    void UpdateProgress() {
        if (AreaProgress().IsFinish()) LogHelp::LogDebug(LogLabel::System, "UpdateProgress! TryPrepareView OpenGift!");
        // Nobody waits for this tween: the bar climbs for 0.3 seconds while the rows are already
        // moving.
        TweenValue(this, AreaProgress().GetInitProgress(), AreaProgress().GetProgress(), 0.3,
                   {this, &TaskView::SetProgress});
    }

    Tween ShowNewTask() {
        const Tween fades = Sequence(this);
        for (int task : AreaProgress().GetNextTaskIds()) {
            const Ref<Node> row = AddRow(task);
            if (!row) continue;
            row->SetAlpha(0);
            // All fades are inserted at 0, so the new rows appear together.
            fades.Insert(0, Fade(row, 1, 0.3));
        }
        return fades;
    }

    void OnGiftBtnClick() {
        if (!IsFreeze())
            RewardsTip::Open(_tipRoot, _giftBtn, AreaProgress().GetCurFinishRewards(), "RewardTip/RewardsTipUp",
                             PropTipType::Right);
    }

    void OnDoitClick(Ref<TaskItemView> item) {
        // The second test keeps a task that is already finished from being paid for again while
        // its row is still shown.
        if (IsFreeze() || AreaProgress().TaskIsFinish(item->TaskId())) return;
        RemoveGuideView();
        MainView::Instance->OnBackMain();
        // With too few stars nothing is spent, and the popup that leads to the next level takes
        // over.
        if (Inventory().IsEnough(PropID::Star, AreaProgress().GetTaskCost(item->TaskId()))) {
            Run(Pay(item));
        } else {
            SlideTo("EarnStars");
        }
    }

    Routine Pay(Ref<TaskItemView> item) {
        // Blocks touches during the star animation, so a second tap can't start another payment.
        const InputBlock block = Block(Input::Touches);
        const Ref<TopBar> stars = PopMask->Find("Top/TopNode/TopStar")->Get<TopBar>();
        co_await stars->PlayUseStar(AreaProgress().GetTaskCost(item->TaskId()), item->node->Find("DoIt/Image"));
        // Has to be set before the popup is closed, because HideEndCallBack reads it.
        _buildTaskId = item->TaskId();
        UIMgr::Instance->DestoryTopView(true);
    }

    // --- The guide

    void JudgeGuide() {
        if (User().Level == 1 || !GuideMainData::HasGuide(GuideID::Buid)) return;
        GuideMainData::NextGuide();
        _guideView = GuideMainView::Add(*this);
        if (AreaProgress().CurFinishId < 1) BindGuide();
    }

    void BindGuide() {
        if (_taskList.empty()) RemoveGuideView();
        // The guide points at the topmost open task. A button that is already bound is kept.
        if (_guideView && !_guideView->GetBindGuideBtn()) _guideView->SetGuideBtn(_taskList[0]->DoIt()->node);
    }

    void RemoveGuideView() {
        if (_guideView) _guideView->EndGuide();
    }

    Part<Text> _areaName{this, "Title/AreaName"}, _progressText{this, "AreaProgress/Progress/Text"};
    Part<Node> _handle{this, "AreaProgress/Progress/Handle"}, _tipRoot{this, "TipRoot"};
    Part<Node> _taskRoot{this, "TaskScroll/Viewport/Content/Empty"};
    Part<Button> _giftBtn{this, "AreaProgress/Gift"};
    std::vector<Ref<TaskItemView>> _rows, _taskList;  // all rows; those in use, from the top
    std::vector<Point> _startPos;
    Ref<GuideMainView> _guideView;
    // Carries the chosen task from Pay to HideEndCallBack; 0 means that nothing was bought.
    int _buildTaskId = 0;
};

const Registered<TaskItemView> TaskItemViewClass("TaskItemView");
// Lets the Tick animation call by name the method that ends the wait in PlayTickShow.
const Operation<TaskItemView> Ticked("OnTickShowOk", &TaskItemView::OnTickShowOk);
const Registered<TaskView> TaskViewClass("TaskView");

}  // namespace
