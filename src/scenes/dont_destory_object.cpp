/*
 * Builds the persistent root with its components, and starts the saved data and the languages.
 * InitRoot looks for the node before making one and can be called repeatedly; InitScript has no
 * such check, so call it once.
 */
#include "scenes/dont_destory_object.h"

#include "assets/particle_pools.h"
#include "assets/res_mgr.h"
#include "core/coroutine_help.h"
#include "core/sec_clock.h"
#include "core/vl_language.h"
#include "engine/scene/world.h"
#include "foundation/i18n.h"
#include "foundation/saves/data_manager.h"
#include "scenes/key_code_script.h"

Ref<Node> DontDestoryObject::InitRoot() {
    const Ref<Node> root = World::Resident()->Find("#DDO#");
    return root ? root : Node::Make("#DDO#", World::Resident());
}

void DontDestoryObject::InitScript() {
    const Ref<Node> root = InitRoot();
    root->Add<SecClock>();
    root->Add<KeyCodeScript>();
    root->Add<ResMgr>();
    root->Add<ParticlePools>();
    root->Add<CoroutineHelp>();
}

void DontDestoryObject::InitDataMananger() {
    DataManager::Instance().Init();
}

// Sets the supported languages first, so that the list is in place when I18N starts and the
// default text file is read.
void DontDestoryObject::InitLanguages() {
    using enum VLLanguageType;
    VLLanguageManager::SetSupportLanguages({English, SimpleChinese, TraditionalChinese, Japanese, Vietnamese, Korean,
                                            Thai, German, Spanish, French, Italian, Portuguese, Russian, Turkish});
    I18N::Init();
    VLLocalizedString::LoadDefaultTextFile();
}
