/*
 * Sets the game time scale to 0 while a page is enabled, and keeps the page registered for the
 * escape key for the same span.
 */
#include "services/service_page.h"

#include "engine/assets/assets.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"
#include "engine/ui/pointer.h"

Ref<Node> ServicePage::Open(const char* key) {
    return Assets::Make(key, World::Resident());
}

void ServicePage::OnEnable() {
    GameTime().scale = 0;
    EventSystem::alone = node;
    EscapeMgr::Instance().AddListener(this);
}

void ServicePage::OnDisable() {
    GameTime().scale = 1;
    EscapeMgr::Instance().RemoveListener(this);
}
