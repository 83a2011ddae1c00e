#include "home/pages/home_icon.h"

#include "core/log_help.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/ui/button.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

void ShowRedPointAni(const Node& redPoint) {
    if (!redPoint.IsActive()) return LogHelp::LogDebug(LogLabel::System, "RedPoint Is No Active!!!");
    redPoint.Get<Clips>()->Play("RedPointOnce");
}

}  // namespace

void HomeIcon::Judge() {
    node->SetOn(IsOpen());
    if (HomeView::Instance) HomeView::Instance->FitLeftIcons();
}

void HomeIcon::OpenPopup(const HomePopup& popup) {
    if (MainView::Instance->IsInHomeView()) {
        HomeView::Instance->Open(popup);
    } else {
        UIMgr::Instance->PopView(popup.view, popup.type, popup.style);
    }
}

Routine HomeIcon::DrawAttention(Ref<Image> picture, bool hopsBadge, bool (*hops)()) {
    const Ref<Node> redPoint = hopsBadge ? node->Find("GameObject/RedPoint") : nullptr;
    while (true) {
        co_await Seconds(LookRandom().Real(0, 3));
        if (!hops || hops()) node->Get<Clips>()->Play("Ani_UI_IconBtnIdle");
        co_await Seconds(1);
        TweenValue(picture, 1, 0, 1.5, [picture](float position) { picture->fields.shine = position; });
        co_await Seconds(1);
        if (!redPoint || !redPoint->IsOn()) continue;
        ShowRedPointAni(*redPoint);
        co_await Seconds(1);
    }
}

void ShowIcons(Ref<Node> column) {
    for (const Ref<Node>& child : column->Children()) {
        const Ref<HomeIcon> icon = child->Get<HomeIcon>();
        child->SetOn(icon && icon->IsOpen());
        if (!icon) continue;
        child->Get<Button>()->onClick.Add({icon.Get(), &HomeIcon::OnPress});
    }
}

void JudgeIcon(std::string_view name) {
    if (!MainView::Instance) return;
    for (const Ref<HomeIcon>& icon : MainView::Instance->node->GetAllBelow<HomeIcon>()) {
        if (icon->node->Name() == name) icon->Judge();
    }
}

void JudgeIcons() {
    if (!MainView::Instance) return;
    for (const Ref<HomeIcon>& icon : MainView::Instance->node->GetAllBelow<HomeIcon>()) icon->Judge();
}
