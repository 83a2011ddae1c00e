/*
 * Both methods check state at call time. OnDisable tests LevelEditor::Instance before Root()
 * dereferences it, and StoreOn's listener stays registered while the panel is closed.
 */
#include "devtools/editor/ball_panel.h"

#include "core/event_bus.h"
#include "devtools/editor/ball_brush.h"

void BallPanel::OnDisable() {
    const bool isLeft = LevelEditor::Instance && !Root().HasPanelWithPalette();
    if (isLeft && BrushView::Instance && BrushView::Instance->IsLive()) BrushView::Instance->InitAllBrush();
}

void BallPanel::StoreOn(EventDefine event, Action store) {
    EnumEventIntParam::Register(event, {this, [this, store](int) {
                                            if (IsLive()) store();
                                        }});
}
