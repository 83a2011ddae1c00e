// The outfit catalogue, a popup opened from the wardrobe. Its tabs list all, owned and missing outfits.
#include "assets/aab_define.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/pointer.h"
#include "engine/ui/toggle.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/wardrobe/rewards_and_clothes_view.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "home/wardrobe/role_clothes_config.h"
#include "home/wardrobe/role_clothes_item.h"
#include "home/wardrobe/role_cloths_view.h"
#include "rewards/effect_mgr.h"
#include "ui/popups/base_view.h"
#include "ui/popups/blank_click.h"
#include "ui/popups/ui_mgr.h"

namespace {

// Fills three panels with outfit cells and opens one shared tooltip beside the cell that is
// clicked. InitList splits the outfits into owned and missing, and FillPanel makes the cells anew,
// which happens only when the outfits or the offers have changed. The clicked outfit is kept in
// _selectIndex, which the tooltip's button passes to the wardrobe before the catalogue closes. The
// tooltip stays on until its closing touch is released, and meanwhile blocks clicks on cells.
constexpr float BubbleMiddle = 16;                   // offset from the tooltip's centre, for its tail
constexpr float TipDistance = 300, TipFlipY = -100;  // distance from the cell; above this y it opens downwards

bool IsOwned(int outfit) {
    return User().IsHaveClothes(outfit);
}

class AttireAtlasItem final : public Component {
public:
    // DrawOutfit comes first, and a missing outfit then gets the grey background, a grey icon and
    // its source on top. Nothing here turns the grey off again; that works because FillPanel makes
    // new cells instead of reusing old ones.
    void SetIcon(int outfit) {
        DrawOutfit(node, outfit);
        if (IsOwned(outfit)) return;
        const int quality = OutfitConf(outfit).Quality;
        _itemBg->SetPicture(AABDefine::RoleClothesAtlasGrayBg + std::to_string(quality));
        _itemIcon->fields.grey = true;
        ShowSource(_getItBg, outfit);
    }

private:
    Part<Image> _itemBg{this, "ItemBg"}, _itemIcon{this, "ItemIcon"};
    Part<Node> _getItBg{this, "GetItBg"};
};

class AttireCodexView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        const char* panels[] = {"AllClothesPanel", "HaveClothesPanel", "HaveNotPanel"};
        for (int i = 0; i < 3; i++) {
            const Ref<Node> panel = node->Find(panels[i]);
            // Toggles are numbered from 1 and panels from 0, so Toggle1 switches AllClothesPanel.
            // The order of the names above has to match the tabs.
            node->Find("ToggleGroup/Toggle" + std::to_string(i + 1))
                ->Get<Toggle>()
                ->onChange.Add({this, [panel](bool on) { panel->SetOn(on); }});
        }
        _tipRoot->Get<BlankClick>()->SetAnyClick(true);
        _tipRoot->Get<BlankClick>()->OnBlackClicked = {this, &AttireCodexView::CloseTipRoot};
        // Only marks the cells as outdated; they are made again at the next opening.
        EnumEvent::Register(EventDefine::GetNewClothes, {this, [this] { _isBuilt = false; }});
        _buyBtn->onClick.Add({this, &AttireCodexView::DressByIndexAndCloseView});
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        _tipRoot->SetOn(false);
        ShowAttireBar();
        // The button belongs to the top bar rather than to this popup, and this code runs again at
        // later openings. AddOnce is there so that the handlers don't pile up.
        PopMask->Find("Top/TopNode/TopAttireCoin")
            ->Get<Button>()
            ->onClick.AddOnce({this, &AttireCodexView::ShowAttireHelp});
        // The exchange marks the list as built and yields the old value. So InitList runs at the
        // first opening, after a new outfit, or when the outfits on offer differ from those the
        // cells were made for.
        if (!std::exchange(_isBuilt, true) || _onOffer != User().InActivitiesClotehsList) InitList();
    }

    void ShowPopupStyle(bool isHide) override {
        if (!isHide) BaseView::ShowPopupStyle(false);  // isHide: the help popup above it has closed
    }

private:
    static void QuickSortByQuality(std::vector<int>& outfits) {
        const auto& conf = ConfigMgr::Get<RoleClothesConf>();
        RoleClothesConfig::Sort(outfits, [&](int a, int b) { return conf.Get(a).Quality <= conf.Get(b).Quality; });
    }

    void InitList() {
        _onOffer = User().InActivitiesClotehsList;
        _allTab->SetOn(true);
        std::vector<int> owned = User().RoleClothesList;
        std::vector<int> missing = RoleClothesConfig::ReturnAllClothesList();
        std::erase_if(missing, IsOwned);
        QuickSortByQuality(owned);
        QuickSortByQuality(missing);
        // Owned outfits come before missing ones, and quality sorts only within each part. With 3
        // owned out of 1, 2 and 3, the list starts with 3, whatever the qualities are.
        std::vector<int> all = owned;
        all.insert(all.end(), missing.begin(), missing.end());
        FillPanel("AllClothesPanel", "_allClothesList", all);
        FillPanel("HaveClothesPanel", "_haveList", owned);
        FillPanel("HaveNotPanel", "_noHaveList", missing);
    }

    void FillPanel(const std::string& name, const char* list, const std::vector<int>& outfits) {
        LogHelp::LogDebug(LogLabel::System, "{}.Count:{}", list, outfits.size());
        const Ref<Node> content = node->Find(name + "/Viewport/Content");
        for (const Ref<Node>& old : content->Children()) old->Destroy();
        for (int outfit : outfits) {
            const Ref<Node> cell = Assets::Make("PopView/AttireAtlasItem", content);
            cell->Get<AttireAtlasItem>()->SetIcon(outfit);
            // Cell and outfit are captured by value, because the click comes long after the loop
            // variables are gone.
            cell->Get<Button>()->onClick.Add({this, [this, cell, outfit] { SetCurItemDataToView(cell, outfit); }});
        }
        const Grid::Fields& grid = content->Get<Grid>()->fields;
        // Rounds up to whole rows: 10 outfits in 4 columns give (10 + 3) / 4 = 3 rows, and none
        // give 3 / 4 = 0. The sum is done in integers; the cast comes after the division.
        content->SetSize({0, grid.cell.height * float((int(outfits.size()) + grid.columns - 1) / grid.columns)});
    }

    void SetCurItemDataToView(Ref<Node> cell, int outfit) {
        // An open tooltip has to be closed before another cell can be chosen. This also drops the
        // click from the touch that is closing it, since HideTip keeps it on until the release.
        if (_tipRoot->IsOn()) return;
        _selectIndex = outfit;
        const Point at = node->FromWorld(cell->WorldPosition()).value_or(Point());
        const bool isBelow = at.y >= TipFlipY;
        // A cell at y 50 is above the limit of -100, so the tooltip goes to -250, below the cell.
        // One at y -200 puts it at 100, above the cell. The tail and the button's offset follow
        // the same choice.
        _tipRoot->SetPosition({at.x, at.y + (isBelow ? -TipDistance : TipDistance)});
        _tipUp->SetOn(!isBelow);
        _tipDown->SetOn(isBelow);
        _buyBtn->node->SetY(isBelow ? -BubbleMiddle : BubbleMiddle);
        const bool isShown = RoleClothsView::Instance && RoleClothsView::Instance->RoleIndex() == outfit;
        // Exactly one of the three labels is on. Ownership decides first, so a missing outfit that
        // the wardrobe is showing still gets the try label.
        _tryText->SetOn(!IsOwned(outfit));
        _showText->SetOn(IsOwned(outfit) && isShown);
        _dressText->SetOn(IsOwned(outfit) && !isShown);
        _tipRoot->SetOn(true);
        EffectMgr::PopViewEffect(_tipRoot);
    }

    bool CloseTipRoot() {
        // Closing the tooltip here would get in the way of the button's own click, so a touch on
        // it leaves the tooltip alone.
        if (TopmostAt(GameInput().First()->position, _buyBtn->node)) return true;  // its click closes the codex
        EffectMgr::CloseViewEffect(_tipRoot, {this, [this] { Run(HideTip()); }});
        return true;
    }

    // While the finger that closed the tip is down, its release must not click a cell.
    Routine HideTip() {
        co_await Until([] { return !GameInput().First() || !GameInput().First()->IsDown(); });
        _tipRoot->SetOn(false);
    }

    void DressByIndexAndCloseView() {
        const Ref<RoleClothsView> wardrobe = RoleClothsView::Instance;
        // An outfit that is already shown isn't put on again. Without a wardrobe nothing is
        // dressed, and the catalogue closes all the same.
        if (wardrobe && wardrobe->RoleIndex() != _selectIndex) wardrobe->DressByIndex(_selectIndex);
        OnCloseClicked();
    }

    void ShowAttireHelp() {
        // The handler sits on the top bar's button and can outlast a visit to this popup, so it
        // acts only while the popup is active.
        if (node->IsActive()) UIMgr::Instance->PopView("HelpAttire", PopType::Overlay, PopupStyle::None);
    }

    Part<Toggle> _allTab{this, "ToggleGroup/Toggle1"};
    Part<Node> _tipRoot{this, "TipRoot"}, _tipUp{this, "TipRoot/Tip"}, _tipDown{this, "TipRoot/TipDown"};
    Part<Node> _tryText{this, "TipRoot/BuyBtn/TryTxt"}, _showText{this, "TipRoot/BuyBtn/ShowTxt"};
    Part<Node> _dressText{this, "TipRoot/BuyBtn/DressTxt"};
    Part<Button> _buyBtn{this, "TipRoot/BuyBtn"};
    std::vector<int> _onOffer;  // the outfits that events offered when the cells were made
    // An outfit's id, not a position in the list.
    int _selectIndex = 0;
    bool _isBuilt = false;  // reset when the player gains an outfit
};

const Registered<AttireAtlasItem> AttireAtlasItemClass("AttireAtlasItem");
const Registered<AttireCodexView> AttireCodexViewClass("AttireCodexView");

}  // namespace
