/*
 * Watches the frame's first touch and, when it has just begun outside the node while input is
 * open, calls CloseBlank, which asks OnBlackClicked first and closes the top popup only if that
 * doesn't handle it.
 */
#include "ui/popups/blank_click.h"

#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/ui/pointer.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<BlankClick> BlankClickClass("BlankClick");

}  // namespace

void BlankClick::OnFrame() {
    const Touch* touch = GameInput().First();
    if (!touch || touch->phase != TouchPhase::Began || IsBlocked(Input::Buttons) || !EventSystem::TakesTouches())
        return;
    if (_isAnyClick || !TopmostAt(touch->position, node)) CloseBlank();
}

void BlankClick::CloseBlank() {
    if (!OnBlackClicked || !OnBlackClicked()) UIMgr::Instance->CloseTopView(true);
}
