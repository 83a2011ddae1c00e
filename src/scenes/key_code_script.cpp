/*
 * Passes a back press on to EscapeMgr unless the key is blocked or the home guide is up; nothing
 * here remembers a press that was held back. The other two methods are separate aids.
 */
#include "scenes/key_code_script.h"

#include "core/vl_language.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "foundation/i18n.h"
#include "foundation/prop_id.h"
#include "foundation/saves/setting_data.h"
#include "rewards/effect_mgr.h"
#include "scenes/neighbours.h"
#include "ui/input_block.h"
#include "ui/popups/escape_mgr.h"

namespace {

const Registered<KeyCodeScript> KeyCodeScriptClass("KeyCodeScript");

}  // namespace

void KeyCodeScript::OnFrame() {
    if (GameInput().back && !IsBlocked(Input::BackKey) && !Neighbours::isHomeGuideUp())
        EscapeMgr::Instance().DispatchClick();
}

void KeyCodeScript::ChangeLanguage() {
    using enum VLLanguageType;
    constexpr VLLanguageType Langs[] = {English, Russian,       Portuguese,         Spanish,  German, Italian,
                                        French,  SimpleChinese, TraditionalChinese, Japanese, Korean, Vietnamese,
                                        Turkish, Thai};
    // Counts from the start of the list and not from the current language, so the first call picks
    // English. After the 14th entry it wraps around. If the pick is already in use, nothing
    // changes until the next call.
    const VLLanguageType language = Langs[_langIndex++ % std::size(Langs)];
    auto& settings = Setting();
    if (language == settings.GetLanguage()) return;
    settings.SetLanguage(language);
    I18N::SetLanguage(language);
}

void KeyCodeScript::OnCreateBigPropFinish() {
    // Does nothing unless a node was assigned to testBigGo.
    if (fields.testBigGo) EffectMgr::Instance->BigPropFlyToTarget(fields.testBigGo, PropID::Life, 1);
}
